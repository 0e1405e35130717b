#pragma once
#include <functional>
#include <string_view>

namespace vobrk {

// The marks on buttons behind which something waits. Whoever changes what they stand for
// names them here; the tree of marks hears it.
struct RedDots {
    static inline std::function<void(std::string_view node)> update;
    static inline std::function<void(std::string_view parent, std::string_view child,
                                     std::function<bool()> condition)>
        setChildNode;

    static void UpdateNode(std::string_view node) {
        if (update) update(node);
    }
    // Without a condition a node is marked as one below it is.
    static void SetChildNode(std::string_view parent, std::string_view child,
                             std::function<bool()> condition) {
        if (setChildNode) setChildNode(parent, child, std::move(condition));
    }
};

}  // namespace vobrk
