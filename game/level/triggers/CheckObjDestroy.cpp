#include "game/level/triggers/CheckObjDestroy.h"

#include <algorithm>

#include "engine/base/AlsoCall.h"
#include "engine/world/SerializeData.h"
#include "game/battle/entity/EntityLife.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/flow/TriggerManager.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

void CheckObjDestroy::AddObjects(const std::vector<SceneObject*>& objects) {
    for (SceneObject* object : objects) {
        auto* obj = object ? object->GetComponent<IListenDestroy>() : nullptr;
        if (obj) AddObj(*obj);
    }
}

void CheckObjDestroy::AddObj(IListenDestroy& obj) {
    if (isDisable || std::ranges::count(objList, &obj)) return;
    objList.push_back(&obj);
    AlsoCall(obj.onDestroy, [self = Ref(this), &obj] {
        if (self) self->OnObjDestroy(obj);
    });
    AlsoCall(obj.addCheckDestroyObj, [self = Ref(this)](IListenDestroy& added) {
        if (self) self->OnAddCheckDestroyObj(added);
    });
    auto* component = dynamic_cast<Component*>(&obj);
    auto* data = component ? component->GetComponent<BuilderCreateSerializeData>() : nullptr;
    if (!data) return;
    for (SceneObject* next : data->FindObjArray<SceneObject>(SerializeDataKey::DestroyActive)) {
        if (next && next->GetComponent<IListenDestroy>()) distroyActiveObj.push_back(next);
    }
}

void CheckObjDestroy::OnAddCheckDestroyObj(IListenDestroy& obj) {
    if (isDisable) return;
    if (onAddCheckDestroyObj) onAddCheckDestroyObj(obj);
    AddObj(obj);
}

void CheckObjDestroy::OnObjDestroy(IListenDestroy& obj) {
    if (isDisable) return;
    std::erase(objList, &obj);
    auto* part = dynamic_cast<LockvaneBehaviour*>(&obj);
    if (part && part->lvTransform2D()) lastDestroyPos = part->lvTransform2D()->position();
    if (!objList.empty()) return;
    ActivateNext();
    if (!objList.empty() || !onAllDestroy) return;
    const Ref self(this);  // the callback may destroy this, or make it wait for another group
    const Callback tell = onAllDestroy;
    tell(lastDestroyPos);
    if (self && isClear) onAllDestroy = nullptr;
}

void CheckObjDestroy::ActivateNext() {
    for (auto& next : std::exchange(distroyActiveObj, {})) {
        SceneObject* object = next.Get();
        if (!object) continue;
        TriggerManager::ActiveGameObject(*object);
        AddObj(*object->GetComponent<IListenDestroy>());
    }
}

}  // namespace vobrk
