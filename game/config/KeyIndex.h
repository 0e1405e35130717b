#pragma once
#include <cstdint>
#include <cstring>
#include <string_view>
#include <vector>

namespace vobrk {

// Finds a row's place by its key: a hash table with open addressing that is at most half full. Each slot also
// stores the key's hash, so it hardly ever compares the keys of other rows.
class KeyIndex {
public:
    void Reserve(int rows);

    // `hasKey(row)` says whether that row has the key. Returns -1 if no row has it.
    template <class Key, class HasKey>
    int Find(Key key, HasKey hasKey) const {
        uint32_t hash = Hash(key);
        for (uint32_t at = hash;; at++) {
            const Slot& slot = slots[at & mask];
            if (slot.row < 0 || (slot.hash == hash && hasKey(slot.row))) return slot.row;
        }
    }

    template <class Key>
    void Add(Key key, int row) {
        uint32_t hash = Hash(key);
        uint32_t at = hash;
        while (slots[at & mask].row >= 0) at++;
        slots[at & mask] = {hash, row};
    }

private:
    struct Slot {
        uint32_t hash = 0;
        int row = -1;
    };
    static uint64_t Mix(uint64_t hash, uint64_t value) {
        auto product = static_cast<unsigned __int128>(hash ^ value) * 0x9E3779B97F4A7C15;
        return uint64_t(product) ^ uint64_t(product >> 64);
    }
    static uint32_t Hash(int key) { return uint32_t(Mix(0, uint32_t(key))); }
    // Reads eight letters at a time. The last eight may overlap with those before. With the standard
    // library's hash a lookup took a third longer.
    static uint32_t Hash(std::string_view key) {
        uint64_t hash = key.size(), letters = 0;
        if (key.size() < 8) {
            for (char letter : key) letters = letters << 8 | uint8_t(letter);
        } else {
            for (size_t i = 0; i + 8 < key.size(); i += 8) {
                std::memcpy(&letters, &key[i], 8);
                hash = Mix(hash, letters);
            }
            std::memcpy(&letters, &key[key.size() - 8], 8);
        }
        return uint32_t(Mix(hash, letters));
    }

    std::vector<Slot> slots;
    uint32_t mask = 0;
};

}  // namespace vobrk
