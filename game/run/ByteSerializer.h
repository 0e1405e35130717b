#pragma once
#include <cstdint>
#include <span>

namespace vobrk {

// Makes stored runs unreadable, so that nobody just edits them. This isn't encryption: whoever has the game
// can undo it.
class ByteSerializer {
public:
    static void Transcode(std::span<uint8_t> data);  // calling it again restores the data
};

}  // namespace vobrk
