#pragma once
#include "engine/world/FieldReader.h"
#include "game/battle/control/BaseAIController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

// The base of all tasks that control a battle entity. It can be an Action, a Conditional or a Composite. From
// OnAwake on it knows its tree and the entity. The fields of all tasks are whole numbers: thousandths,
// milliseconds or tenths of a degree.
template <class Kind>
class HolderTask : public Kind {
public:
    void OnAwake() override {
        bt = static_cast<BaseBehaviorTree*>(this->owner);
        holder = bt->propertyHolder;
    }

protected:
    static LvVector2 PlaceOf(const PropertyHolder& entity) { return entity.lvTransform2D()->position(); }
    LvVector2 Place() const { return PlaceOf(*holder); }

    // Null if there is no such entity, or if it is gone.
    PropertyHolder* Target() const { return PropertyManager::Instance()->GetHolder(bt->targetIndex); }
    PropertyHolder* FollowTarget() const {
        return PropertyManager::Instance()->GetHolder(bt->followTargetIndex);
    }

    static TaskStatus Answer(bool yes) { return yes ? TaskStatus::Success : TaskStatus::Failure; }

    BaseBehaviorTree* bt = nullptr;
    PropertyHolder* holder = nullptr;
};

// A field without which the task would make no sense.
template <class T>
void ReadNeeded(FieldReader& reader, std::string_view name, T& value) {
    if (!reader.Read(name, value)) reader.Fail(std::string(name) + " is missing");
}

}  // namespace vobrk
