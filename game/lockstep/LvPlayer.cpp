#include "game/lockstep/LvPlayer.h"

#include <limits>

#include "engine/base/Log.h"
#include "game/core/ReplayRecord.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

LvPlayer::LvPlayer(LvPlayerInfo info) : playerInfo(std::make_shared<LvPlayerInfo>(std::move(info))) {
    if (playerInfo->IsComputer()) {
        lastData.emplace(playerInfo->id, std::numeric_limits<int32_t>::min(),
                         "");  // saved runs skip this tick
    }
}

bool LvPlayer::UsesLatest() const { return playerInfo->IsComputer() || MyLockvaneManager::IsUseLastTick(); }

bool LvPlayer::IsDataReady(int32_t tick) const {
    return UsesLatest() ? lastData.has_value() : controls.contains(tick);
}

const SyncedData& LvPlayer::GetData(int32_t tick) {
    if (UsesLatest()) {
        if (!lastData) lastData.emplace(playerInfo->id, tick, AbstractLockstep::CurSceneName());
        return *lastData;
    }
    auto found = controls.find(tick);
    if (found != controls.end()) return found->second;

    if (ReplayRecord::replayMode != ReplayMode::LOAD_REPLAY) Log::Error("该步骤出现错误MyLvPlayer.GetData44");
    if (controls.contains(tick + 1)) Log::Error("{0} {1}非法补帧{2}", playerInfo->id, playerInfo->name, tick);
    SyncedData empty(playerInfo->id, tick, AbstractLockstep::CurSceneName());
    return controls.emplace(tick, std::move(empty)).first->second;
}

void LvPlayer::AddData(SyncedData record) {
    if (playerInfo->IsComputer()) return;
    if (UsesLatest()) {
        lastData = std::move(record);
    } else if (record.tick > playedTick) {
        int32_t tick = record.tick;
        controls.try_emplace(tick, std::move(record));
    }
}

void LvPlayer::RemoveData(int32_t tick) {
    controls.erase(tick);
    playedTick = std::max(playedTick, tick);
}

}  // namespace vobrk
