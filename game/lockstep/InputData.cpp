#include "game/lockstep/InputData.h"

#include "engine/base/Log.h"

namespace vobrk {

bool InputData::HasRoomFor(uint8_t key) const {
    if (Count() < 255) return true;  // the wire has one byte for the number of entries
    Log::Error("the input record of player {0} is full: key {1} refused", ownerID, key);
    return false;
}

int InputData::Count() const {
    return static_cast<int>(stringTable.size() + byteTable.size() + intTable.size() + fpTable.size() +
                            byteArrayTable.size() + lvVectorTable.size() + lvVectorTable2.size());
}

void InputData::Serialize(WireWriter& to) const {
    to.Byte(static_cast<uint8_t>(Count()));
    auto write = [&to](auto& table, Types type, auto value) {
        for (auto& [key, entry] : table) {
            to.Byte(key);
            to.Byte(static_cast<uint8_t>(type));
            value(entry);
        }
    };
    write(byteTable, Types::Byte, [&](uint8_t value) { to.Byte(value); });
    write(byteArrayTable, Types::ByteArray, [&](const Bytes& value) { to.Block(value); });
    write(intTable, Types::Integer, [&](int32_t value) { to.Int(value); });
    write(stringTable, Types::String, [&](const std::string& value) { to.Text(value); });
    write(fpTable, Types::FP, [&](FP value) { to.Fixed(value); });
    write(lvVectorTable, Types::LvVector, [&](const LvVector& value) {
        to.Fixed(value.x);
        to.Fixed(value.y);
        to.Fixed(value.z);
    });
    write(lvVectorTable2, Types::LvVector2, [&](const LvVector2& value) {
        to.Fixed(value.x);
        to.Fixed(value.y);
    });
}

void InputData::Deserialize(WireReader& from) {
    for (int left = from.Byte(); left > 0; left--) {
        uint8_t key = from.Byte();
        switch (static_cast<Types>(from.Byte())) {
            case Types::Byte:
                AddByte(key, from.Byte());
                break;
            case Types::String:
                AddString(key, from.Text());
                break;
            case Types::Integer:
                AddInt(key, from.Int());
                break;
            case Types::FP:
                AddFP(key, from.Fixed());
                break;
            case Types::LvVector: {
                FP x = from.Fixed(), y = from.Fixed(), z = from.Fixed();
                AddLvVector(key, {x, y, z});
                break;
            }
            case Types::LvVector2: {
                FP x = from.Fixed(), y = from.Fixed();
                AddLvVector2(key, {x, y});
                break;
            }
            case Types::ByteArray:
                AddByteArray(key, from.Block());
                break;
            default:
                break;  // a later version's type, which has no value here
        }
    }
}

}  // namespace vobrk
