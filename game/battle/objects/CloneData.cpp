#include "game/battle/objects/CloneData.h"

#include "engine/world/SceneObject.h"

namespace vobrk {

void InitCloneObjs(const SceneObject* object, const BaseCloneData& data) {
    for (ICloneObj* component : object->GetComponents<ICloneObj>()) component->Init(data);
}

void CheckNumLimitHelper::Init(int limitNum) {
    this->limitNum = limitNum == 0 ? INT_MAX : limitNum;
    curLimitNum = std::make_shared<int>(0);
}

std::shared_ptr<int> CheckNumLimitHelper::AddLimitNum() {
    ++*curLimitNum;
    return curLimitNum;
}

}  // namespace vobrk
