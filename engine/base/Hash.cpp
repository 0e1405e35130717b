#include "engine/base/Hash.h"

#include <array>
#include <bit>
#include <cstdint>

namespace vobrk {

namespace {

enum class Order { BigEndian, LittleEndian };

template <Order order>
uint32_t ReadWord(const unsigned char* at) {
    if constexpr (order == Order::BigEndian) return uint32_t{at[0]} << 24 | at[1] << 16 | at[2] << 8 | at[3];
    return uint32_t{at[3]} << 24 | at[2] << 16 | at[1] << 8 | at[0];
}

// Both digests take blocks of 64 bytes: the data, a one bit, zeros, and the data's length in bits.
template <Order order, class State, class Block>
std::string Digest(std::string_view bytes, State state, Block addBlock) {
    auto add = [&](std::string_view block) {
        std::array<uint32_t, 16> words;
        for (size_t i = 0; i < 16; i++) {
            words[i] = ReadWord<order>(reinterpret_cast<const unsigned char*>(block.data()) + i * 4);
        }
        addBlock(state, words);
    };
    uint64_t bits = uint64_t{bytes.size()} * 8;
    for (; bytes.size() >= 64; bytes.remove_prefix(64)) add(bytes.substr(0, 64));

    std::string rest(bytes);
    rest += '\x80';
    rest.resize(rest.size() <= 56 ? 56 : 120);
    for (int i = 0; i < 8; i++) {
        int shift = order == Order::BigEndian ? 56 - 8 * i : 8 * i;
        rest += static_cast<char>(bits >> shift);
    }
    for (size_t at = 0; at < rest.size(); at += 64) add(std::string_view(rest).substr(at, 64));

    std::string digits;
    for (uint32_t word : state) {
        for (int i = 0; i < 4; i++) {
            uint32_t byte = word >> (order == Order::BigEndian ? 24 - 8 * i : 8 * i) & 0xFF;
            digits += "0123456789abcdef"[byte >> 4];
            digits += "0123456789abcdef"[byte & 15];
        }
    }
    return digits;
}

void AddSha1Block(std::array<uint32_t, 5>& state, const std::array<uint32_t, 16>& words) {
    std::array<uint32_t, 80> w;
    for (size_t i = 0; i < 80; i++) {
        w[i] = i < 16 ? words[i] : std::rotl(w[i - 3] ^ w[i - 8] ^ w[i - 14] ^ w[i - 16], 1);
    }
    auto [a, b, c, d, e] = state;
    for (size_t i = 0; i < 80; i++) {
        uint32_t mixed = i < 20   ? ((b & c) | (~b & d)) + 0x5A827999
                         : i < 40 ? (b ^ c ^ d) + 0x6ED9EBA1
                         : i < 60 ? ((b & c) | (b & d) | (c & d)) + 0x8F1BBCDC
                                  : (b ^ c ^ d) + 0xCA62C1D6;
        uint32_t next = std::rotl(a, 5) + mixed + e + w[i];
        e = d;
        d = c;
        c = std::rotl(b, 30);
        b = a;
        a = next;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d, state[4] + e};
}

void AddMd5Block(std::array<uint32_t, 4>& state, const std::array<uint32_t, 16>& words) {
    // The whole parts of 2^32 × |sin(i + 1)|.
    static constexpr uint32_t sines[64] = {
        0xD76AA478, 0xE8C7B756, 0x242070DB, 0xC1BDCEEE, 0xF57C0FAF, 0x4787C62A, 0xA8304613, 0xFD469501,
        0x698098D8, 0x8B44F7AF, 0xFFFF5BB1, 0x895CD7BE, 0x6B901122, 0xFD987193, 0xA679438E, 0x49B40821,
        0xF61E2562, 0xC040B340, 0x265E5A51, 0xE9B6C7AA, 0xD62F105D, 0x02441453, 0xD8A1E681, 0xE7D3FBC8,
        0x21E1CDE6, 0xC33707D6, 0xF4D50D87, 0x455A14ED, 0xA9E3E905, 0xFCEFA3F8, 0x676F02D9, 0x8D2A4C8A,
        0xFFFA3942, 0x8771F681, 0x6D9D6122, 0xFDE5380C, 0xA4BEEA44, 0x4BDECFA9, 0xF6BB4B60, 0xBEBFBC70,
        0x289B7EC6, 0xEAA127FA, 0xD4EF3085, 0x04881D05, 0xD9D4D039, 0xE6DB99E5, 0x1FA27CF8, 0xC4AC5665,
        0xF4292244, 0x432AFF97, 0xAB9423A7, 0xFC93A039, 0x655B59C3, 0x8F0CCC92, 0xFFEFF47D, 0x85845DD1,
        0x6FA87E4F, 0xFE2CE6E0, 0xA3014314, 0x4E0811A1, 0xF7537E82, 0xBD3AF235, 0x2AD7D2BB, 0xEB86D391,
    };
    static constexpr int turns[4][4] = {{7, 12, 17, 22}, {5, 9, 14, 20}, {4, 11, 16, 23}, {6, 10, 15, 21}};

    auto [a, b, c, d] = state;
    for (size_t i = 0; i < 64; i++) {
        size_t round = i / 16;
        uint32_t mixed = round == 0   ? (b & c) | (~b & d)
                         : round == 1 ? (d & b) | (~d & c)
                         : round == 2 ? b ^ c ^ d
                                      : c ^ (b | ~d);
        size_t word = (round == 0 ? i : round == 1 ? 5 * i + 1 : round == 2 ? 3 * i + 5 : 7 * i) % 16;
        uint32_t next = b + std::rotl(a + mixed + sines[i] + words[word], turns[round][i % 4]);
        a = d;
        d = c;
        c = b;
        b = next;
    }
    state = {state[0] + a, state[1] + b, state[2] + c, state[3] + d};
}

}  // namespace

std::string Sha1(std::string_view bytes) {
    std::array<uint32_t, 5> start = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476, 0xC3D2E1F0};
    return Digest<Order::BigEndian>(bytes, start, AddSha1Block);
}

std::string Md5(std::string_view bytes) {
    std::array<uint32_t, 4> start = {0x67452301, 0xEFCDAB89, 0x98BADCFE, 0x10325476};
    return Digest<Order::LittleEndian>(bytes, start, AddMd5Block);
}

}  // namespace vobrk
