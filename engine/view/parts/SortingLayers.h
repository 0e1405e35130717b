#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// The scene's layers by name, drawn in the order in which content/SortingLayers.txt lists them.
class SortingLayers {
public:
    static int Find(std::string_view name);  // -1 when there is no such layer
    static const std::string& NameOf(int layer);
    static int Default();  // "Default"
};

}  // namespace vobrk
