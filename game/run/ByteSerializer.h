#pragma once
#include <cstdint>
#include <span>

namespace vobrk {

// Keeps stored runs from being read and changed by eye. It is no encryption: whoever has the game can undo
// it.
class ByteSerializer {
public:
    static void Transcode(std::span<uint8_t> data);  // twice gives back what was there
};

}  // namespace vobrk
