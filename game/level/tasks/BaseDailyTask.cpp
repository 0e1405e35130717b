#include "game/level/tasks/BaseDailyTask.h"

#include "engine/base/Protocol16.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/Collections.h"

namespace vobrk {

void BaseDailyTask::Init(int index) {
    holderIndex = index;
    rule(*this);
}

void BaseDailyTask::Destroy() {
    for (auto& [event, listener] : heard) EventDispatcher::Instance().RemoveListener(event, listener);
    heard.clear();
}

void BaseDailyTask::Serialize(StreamBuffer& to) const {
    Protocol16::SerializeInteger(to, id);
    Protocol16::SerializeInteger(to, num);
    Protocol16::SerializeIntArrayOptimized(to, extraDataList);
}

void BaseDailyTask::Deserialize(StreamBuffer& from) {
    num = Protocol16::DeserializeInteger(from);
    extraDataList = Protocol16::DeserializeIntArray(from);
}

bool BaseDailyTask::IsHolder(const PropertyHolder* who) const { return who && who->index == holderIndex; }
PropertyHolder* BaseDailyTask::Holder() const { return PropertyManager::Instance()->GetHolder(holderIndex); }

void BaseDailyTask::CountKind(int kind) {
    if (Utils::ArrayContain(extraDataList, kind)) return;
    extraDataList.push_back(kind);
    num++;
}

}  // namespace vobrk
