#include "game/lockstep/Wire.h"

#include "engine/base/FP.h"

namespace vobrk {

std::string ToAscii(std::string_view text) {
    std::string ascii;
    ascii.reserve(text.size());
    for (unsigned char byte : text) {
        if (byte < 0x80) {
            ascii += static_cast<char>(byte);
        } else if (byte >= 0xC0) {  // the first byte of a longer character
            ascii.append(byte >= 0xF0 ? 2 : 1, '?');
        }
    }
    return ascii;
}

void WireWriter::Fixed(FP value) { Number(static_cast<uint64_t>(value.RawValue()), 8); }

void WireWriter::Block(std::span<const uint8_t> bytes) {
    Int(static_cast<int32_t>(bytes.size()));
    to.insert(to.end(), bytes.begin(), bytes.end());
}

void WireWriter::Text(std::string_view text) {
    Block({reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

void WireWriter::Number(uint64_t value, int size) {
    for (int i = 0; i < size; i++) to.push_back(static_cast<uint8_t>(value >> (8 * i)));
}

FP WireReader::Fixed() { return FP::FromRaw(static_cast<int64_t>(Number(8))); }

Bytes WireReader::Block() {
    int32_t length = Int();
    if (length < 0) throw WireError("negative length");
    auto bytes = Take(static_cast<size_t>(length));
    return {bytes.begin(), bytes.end()};
}

std::string WireReader::Text() {
    Bytes bytes = Block();
    return {bytes.begin(), bytes.end()};
}

std::span<const uint8_t> WireReader::Take(size_t count) {
    if (count > rest.size()) throw WireError("cut short");
    auto taken = rest.first(count);
    rest = rest.subspan(count);
    return taken;
}

uint64_t WireReader::Number(int size) {
    uint64_t value = 0;
    int shift = 0;
    for (uint8_t byte : Take(static_cast<size_t>(size))) {
        value |= static_cast<uint64_t>(byte) << shift;
        shift += 8;
    }
    return value;
}

}  // namespace vobrk
