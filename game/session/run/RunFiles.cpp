#include "game/session/run/RunFiles.h"

#include <limits>
#include <utility>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"
#include "game/lockstep/SyncedData.h"

namespace vobrk {

namespace {

struct Hold {
    std::string name;
    std::shared_ptr<void> lock;
};
Kept<Hold> hold{Lifetime::Process};

}  // namespace

bool RunFiles::AreOurs() {
    const std::string name = SingleRecord::Names().roomData + ".lock";
    if (hold->name != name || !hold->lock) *hold = {name, SaveFiles::Lock(name)};
    return hold->lock != nullptr;
}

void RunFiles::Begin(const SingleRecord::Files& names, std::span<const uint8_t> roomData) {
    added = {names, {roomData.begin(), roomData.end()}, {}};
}

void RunFiles::Add(const std::vector<const SyncedData*>& records, int32_t tick) {
    Bytes bytes;
    for (const SyncedData* record : records) {
        if (record->tick == std::numeric_limits<int32_t>::min()) continue;  // nobody's
        SyncedData played = *record;
        played.tick = tick;
        played.Encode(bytes);
    }
    added.syncedData.append(bytes.begin(), bytes.end());
}

void RunFiles::TakeAdded() {
    unwritten.names = added.names;
    unwritten.roomData += std::exchange(added.roomData, {});
    unwritten.syncedData += std::exchange(added.syncedData, {});
}

bool RunFiles::Write() {
    if (!writing.IsDone()) return true;
    const bool hasFailed = !unwritten.IsEmpty();
    TakeAdded();
    if (!unwritten.IsEmpty()) writing = Jobs::Run([this] { unwritten.Write(); });
    return !hasFailed;
}

bool RunFiles::Finish() {
    writing.Wait();
    TakeAdded();
    unwritten.Write();
    return unwritten.IsEmpty();
}

void RunFiles::Drop() {
    writing.Wait();
    unwritten = added = {};
}

// Each input names its scene. So if the game ends between these steps, the inputs of the scene before are
// ignored.
void RunFiles::Batch::Write() {
    Contained("saving the run", [&] {
        if (!roomData.empty()) {
            SaveFiles::Save(names.roomData, roomData);
            SaveFiles::Delete(names.syncedData);
            roomData.clear();
        }
        if (syncedData.empty()) return;
        SaveFiles::Append(names.syncedData, syncedData);
        syncedData.clear();
    });
}

}  // namespace vobrk
