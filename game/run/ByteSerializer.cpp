#include "game/run/ByteSerializer.h"

#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace vobrk {

namespace {

constexpr std::array<uint8_t, 25> table = {0x6B, 0xD2, 0x19, 0xF4, 0x83, 0x2E, 0xA7, 0x50, 0xCC,
                                           0x37, 0x9A, 0x05, 0xE1, 0x7C, 0x48, 0xB6, 0x13, 0xDF,
                                           0x64, 0x91, 0x2A, 0xF8, 0x5D, 0x07, 0xBE};

// The key depends only on the length, so that calling Transcode again restores the bytes.
std::vector<uint8_t> KeyFor(size_t length) {
    std::string text =
        length < 5000 ? Text("a run of {0} bytes", length) : Text("{0} bytes, a long way into a run", length);
    std::vector<uint8_t> key(text.begin(), text.end());
    std::vector<uint8_t> middle(table.begin(), table.end());
    if (key.size() > middle.size()) {
        for (uint8_t& byte : middle) byte ^= 0x35;
    } else {
        key.swap(middle);
    }
    std::ranges::copy(middle, key.begin() + static_cast<ptrdiff_t>((key.size() - middle.size()) / 2));
    return key;
}

}  // namespace

void ByteSerializer::Transcode(std::span<uint8_t> data) {
    const std::vector<uint8_t> key = KeyFor(data.size());
    for (size_t i = 0; i < data.size(); i++) {
        data[i] ^= static_cast<uint8_t>(key[i % key.size()] * 7 + data.size() * 31 + i * 13);
    }
}

}  // namespace vobrk
