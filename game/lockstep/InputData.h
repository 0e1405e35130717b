#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "engine/base/LvVector2.h"
#include "engine/base/OrderedMap.h"
#include "game/lockstep/Wire.h"

namespace vobrk {

// What one player did in one tick: small tables of values by key. They are sent in the order of adding. Input
// devices and controllers agree on what a key means.
class InputData {
public:
    enum class Types : uint8_t { Byte, String, Integer, FP, LvVector, LvVector2, ByteArray };

    uint8_t ownerID = 0;

    // If the table already has the key, its value is replaced.
    void AddString(uint8_t key, std::string_view value) { Add(stringTable, key, ToAscii(value)); }
    void AddByte(uint8_t key, uint8_t value) { Add(byteTable, key, value); }
    void AddInt(uint8_t key, int32_t value) { Add(intTable, key, value); }
    void AddFP(uint8_t key, FP value) { Add(fpTable, key, value); }
    void AddByteArray(uint8_t key, Bytes value) { Add(byteArrayTable, key, std::move(value)); }
    void AddLvVector(uint8_t key, const LvVector& value) { Add(lvVectorTable, key, value); }
    void AddLvVector2(uint8_t key, const LvVector2& value) { Add(lvVectorTable2, key, value); }

    // If a key is missing, these return zero or the empty value.
    std::string GetString(uint8_t key) const { return Get(stringTable, key); }
    uint8_t GetByte(uint8_t key) const { return Get(byteTable, key); }
    int32_t GetInt(uint8_t key) const { return Get(intTable, key); }
    FP GetFP(uint8_t key) const { return Get(fpTable, key); }
    Bytes GetByteArray(uint8_t key) const { return Get(byteArrayTable, key); }
    LvVector GetLvVector(uint8_t key) const { return Get(lvVectorTable, key); }
    LvVector2 GetLvVector2(uint8_t key) const { return Get(lvVectorTable2, key); }

    int Count() const;
    bool IsEmpty() const { return Count() == 0; }
    bool operator==(const InputData&) const = default;

    void Serialize(WireWriter& to) const;
    void Deserialize(WireReader& from);

private:
    template <class T>
    using Table = OrderedMap<uint8_t, T>;

    template <class T>
    static T Get(const Table<T>& table, uint8_t key) {
        auto entry = table.find(key);
        return entry == table.end() ? T() : entry->second;
    }
    template <class T>
    void Add(Table<T>& table, uint8_t key, T value) {
        if (table.contains(key) || HasRoomFor(key)) table[key] = std::move(value);
    }
    bool HasRoomFor(uint8_t key) const;

    Table<std::string> stringTable;
    Table<uint8_t> byteTable;
    Table<int32_t> intTable;
    Table<FP> fpTable;
    Table<Bytes> byteArrayTable;
    Table<LvVector> lvVectorTable;
    Table<LvVector2> lvVectorTable2;
};

}  // namespace vobrk
