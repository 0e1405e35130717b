#pragma once
#include <map>
#include <memory>
#include <optional>

#include "game/lockstep/LvPlayerInfo.h"
#include "game/lockstep/SyncedData.h"

namespace vobrk {

// One participant as the engine sees them, with the records that have arrived for later ticks.
class LvPlayer {
public:
    explicit LvPlayer(LvPlayerInfo info);

    // Shared, since components still ask for their owner while the scene is being destroyed.
    const std::shared_ptr<LvPlayerInfo> playerInfo;
    bool sentSyncedStart = false;

    // A computer player is always ready, with an empty record. In a local run the latest
    // record serves every tick until the next one arrives.
    bool IsDataReady(int32_t tick) const;

    // Only call this for ready ticks. Otherwise it logs an error and returns an empty record.
    const SyncedData& GetData(int32_t tick);

    // If two records come for one tick, the first one counts. A record for a tick that was already played is
    // dropped.
    void AddData(SyncedData record);

    void RemoveData(int32_t tick);  // after it was played

private:
    bool UsesLatest() const;

    std::map<int32_t, SyncedData> controls;
    std::optional<SyncedData> lastData;
    int32_t playedTick = -1;
};

}  // namespace vobrk
