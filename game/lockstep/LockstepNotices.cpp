#include "game/lockstep/LockstepNotices.h"

#include "game/core/ReplayRecord.h"

namespace vobrk {

Bytes SyncedInfo::Encode() const {
    Bytes bytes;
    WireWriter to(bytes);
    to.Byte(playerId);
    to.Text(sceneName);
    if (ReplayRecord::IsDeepLoadRecord) {
        to.Byte(quillonRoomId);
        to.Text(device);
    }
    if (checksum) {
        to.Int(tick);
        to.Text(*checksum);
    }
    return bytes;
}

SyncedInfo SyncedInfo::Decode(std::span<const uint8_t> bytes) {
    WireReader from(bytes);
    SyncedInfo info;
    info.playerId = from.Byte();
    info.sceneName = from.Text();
    if (ReplayRecord::IsDeepLoadRecord) {
        info.quillonRoomId = from.Byte();
        info.device = from.Text();
    }
    if (!from.AtEnd()) {
        info.tick = from.Int();
        info.checksum = from.Text();
    }
    return info;
}

Bytes UnsyncedInfo::Encode() const {
    Bytes bytes;
    WireWriter(bytes).Int(unsyncedTick);
    return bytes;
}

UnsyncedInfo UnsyncedInfo::Decode(std::span<const uint8_t> bytes) { return {WireReader(bytes).Int()}; }

}  // namespace vobrk
