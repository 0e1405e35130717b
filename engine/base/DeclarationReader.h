#pragma once
#include <cstddef>
#include <string_view>

namespace vobrk {

// Reads the declaration of a struct as the preprocessor hands it over (#__VA_ARGS__): comments gone, blanks
// single. Tables and messages are declared once, as plain structs, and learn their members' names, types and
// places from it.
class DeclarationReader {
public:
    explicit DeclarationReader(std::string_view text) : left(text) {}

    bool Take(std::string_view expected) {
        if (!left.starts_with(expected)) return false;
        left.remove_prefix(expected.size());
        return true;
    }
    std::string_view TakeUntil(std::string_view ends) {
        std::string_view taken = left.substr(0, left.find_first_of(ends));
        left.remove_prefix(taken.size());
        return taken;
    }
    std::string_view Left() const { return left; }

    // Where a member of this alignment lies when all before it end at `offset`.
    static size_t RoundUp(size_t offset, size_t alignment) {
        return (offset + alignment - 1) / alignment * alignment;
    }

private:
    std::string_view left;
};

}  // namespace vobrk
