#include "game/lockstep/SyncedData.h"

#include "engine/base/Log.h"

namespace vobrk {

SyncedData::SyncedData(uint8_t ownerId, int32_t tick, std::string_view sceneName)
    : tick(tick), sceneName(sceneName) {
    inputData.ownerID = ownerId;
}

void SyncedData::Encode(Bytes& bytes) const {
    WireWriter to(bytes);
    to.Int(tick);
    to.Byte(inputData.ownerID);
    to.Byte(dropFromPlayerId);
    to.Byte(dropPlayer);
    to.Int(activePlayer);
    to.Text(sceneName);
    inputData.Serialize(to);
}

Bytes SyncedData::Encode(std::span<const SyncedData> records) {
    Bytes bytes;
    for (const SyncedData& record : records) record.Encode(bytes);
    return bytes;
}

SyncedData SyncedData::Decode(WireReader& from) {
    SyncedData record;
    record.tick = from.Int();
    record.inputData.ownerID = from.Byte();
    record.dropFromPlayerId = from.Byte();
    record.dropPlayer = from.Byte() == 1;
    record.activePlayer = from.Int();
    record.sceneName = from.Text();
    record.inputData.Deserialize(from);
    return record;
}

std::vector<SyncedData> SyncedData::Decode(std::span<const uint8_t> packet) {
    std::vector<SyncedData> records;
    for (WireReader from(packet); !from.AtEnd();) records.push_back(Decode(from));
    return records;
}

std::vector<SyncedData> SyncedData::DecodeSaved(std::span<const uint8_t> saved, size_t& whole) {
    std::vector<SyncedData> records;
    whole = 0;
    try {
        for (WireReader from(saved); !from.AtEnd(); whole = saved.size() - from.Left()) {
            records.push_back(Decode(from));
        }
    } catch (const WireError& error) {
        Log::Warning("{0} of {1} bytes of saved inputs are whole: {2}", whole, saved.size(), error.what());
    }
    return records;
}

}  // namespace vobrk
