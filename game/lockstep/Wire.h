#pragma once
#include <cstdint>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

namespace vobrk {

class FP;

using Bytes = std::vector<uint8_t>;

// Texts of lockstep messages are 7-bit ASCII. Every other character becomes "?", one for each UTF-16 unit.
// Call this where a text is set, so that the local record is the same as the one that the others receive.
std::string ToAscii(std::string_view text);

// The message is incomplete, or contains lengths that are too great.
struct WireError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// The lockstep's own messages are little-endian, unlike those of the protocol layer.
class WireWriter {
public:
    explicit WireWriter(Bytes& to) : to(to) {}

    void Byte(uint8_t value) { to.push_back(value); }
    void Int(int32_t value) { Number(static_cast<uint32_t>(value), 4); }
    void Fixed(FP value);
    void Block(std::span<const uint8_t> bytes);  // writes their length first
    void Text(std::string_view text);

private:
    void Number(uint64_t value, int size);

    Bytes& to;
};

// Throws WireError instead of reading past the end.
class WireReader {
public:
    explicit WireReader(std::span<const uint8_t> bytes) : rest(bytes) {}

    bool AtEnd() const { return rest.empty(); }
    size_t Left() const { return rest.size(); }

    uint8_t Byte() { return static_cast<uint8_t>(Number(1)); }
    int32_t Int() { return static_cast<int32_t>(Number(4)); }
    FP Fixed();
    Bytes Block();
    std::string Text();

private:
    std::span<const uint8_t> Take(size_t count);
    uint64_t Number(int size);

    std::span<const uint8_t> rest;
};

}  // namespace vobrk
