#include "game/lockstep/SyncedData.h"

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

}  // namespace vobrk
