#include "game/core/OrvelTimerManager.h"

#include <algorithm>
#include <utility>

#include "engine/base/Log.h"
#include "game/core/SystemStateManager.h"

namespace vobrk {

int32_t OrvelTimerManager::SetTimer(std::function<void()> callBack, double delayTime, int32_t triggerCount,
                                    double deltaTime, const Object* owner) {
    int32_t index = TimerIndex++;
    if (recordList) recordList->push_back(index);
    dataList.push_back({index, std::move(callBack), triggerCount, deltaTime,
                        World::Time().unscaledTime + delayTime, recordList,
                        owner ? std::optional(owner->Id()) : std::nullopt});
    return index;
}

void OrvelTimerManager::RemoveTimer(int32_t timerIndex) {
    auto place = std::ranges::find(dataList, timerIndex, &Data::index);
    if (place != dataList.end()) place->index = 0;
}

void OrvelTimerManager::BeginRecord(Record list) {
    if (recordList) throw std::logic_error("OrvelTimerManager不能连续执行两次BeginRecord");
    recordList = std::move(list);
}

void OrvelTimerManager::Update() {
    if (SystemStateManager::isChangingScene()) return;
    size_t count = dataList.size();  // those set meanwhile wait for the next frame
    for (size_t i = 0; i < count; i++) {
        Data& timer = dataList[i];
        if (timer.IsOver() || World::Time().unscaledTime < timer.nextTriggerTime) continue;
        int32_t index = timer.index;
        // A timer that fails counts as called, like any other: it must not hold up the rest for ever.
        Contained("timer", timer.callBack);
        if (Record record = std::exchange(timer.recordList, nullptr)) std::erase(*record, index);
        if (timer.triggerCount > 0 && --timer.triggerCount == 0) timer.index = 0;
        timer.nextTriggerTime += timer.deltaTime;
    }
    std::erase_if(dataList, [](const Data& data) { return data.IsOver(); });
}

}  // namespace vobrk
