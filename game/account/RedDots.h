#pragma once
#include <functional>
#include <string_view>

namespace vobrk {

// The marks on buttons behind which something waits. Whoever changes what they stand for
// names them here; the tree of marks hears it.
struct RedDots {
    static inline std::function<void(std::string_view node)> update;

    static void UpdateNode(std::string_view node) {
        if (update) update(node);
    }
};

}  // namespace vobrk
