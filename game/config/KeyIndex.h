#pragma once
#include <bit>
#include <cstdint>
#include <functional>
#include <string_view>
#include <vector>

namespace vobrk {

// Finds a row's place by its key. Open addressing, at most half full; a slot also holds the key's hash, so
// that hardly any other row's key is ever compared.
class KeyIndex {
public:
    void Reserve(int rows) { slots.assign(std::bit_ceil(2 * uint32_t(rows) + 1), Slot()); }

    // `hasKey(row)` tells whether that row's key is the one looked for. -1: no row's is.
    template <class Key, class HasKey>
    int Find(Key key, HasKey hasKey) const {
        uint32_t hash = Hash(key);
        for (uint32_t at = hash;; at++) {
            const Slot& slot = slots[at & (slots.size() - 1)];
            if (slot.row < 0 || (slot.hash == hash && hasKey(slot.row))) return slot.row;
        }
    }

    template <class Key>
    void Add(Key key, int row) {
        uint32_t hash = Hash(key);
        uint32_t at = hash;
        while (slots[at & (slots.size() - 1)].row >= 0) at++;
        slots[at & (slots.size() - 1)] = {hash, row};
    }

private:
    struct Slot {
        uint32_t hash = 0;
        int row = -1;
    };
    static uint32_t Hash(std::string_view key) { return uint32_t(std::hash<std::string_view>()(key)); }
    static uint32_t Hash(int key) { return (uint32_t(key) * 0x9E3779B97F4A7C15) >> 32; }

    std::vector<Slot> slots;
};

}  // namespace vobrk
