#include "engine/base/Kinds.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

// On the marker of a dead player. Through it the other players find and revive the dead one.
class DeadLayerItemInit : public Component, public ICloneObj, public IPoolObj {
public:
    void Init(const BaseCloneData& data) override {
        auto* record = dynamic_cast<const PropertyHolderCloneData*>(&data);
        if (!record || !record->holder) return;
        item->customData = record->holder;
        item->ResetPos(*record->holder->lvTransform2D());
        item->SetSize(record->holder->fastPhysicsItem->Size());
    }
    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override {
        item->customData = nullptr;
        item->ResetPos(*GetComponent<LvTransform2D>());
    }

protected:
    void Awake() override { item = GetComponent<FastPhysicsItem>(); }

private:
    FastPhysicsItem* item = nullptr;
};
static const Kinds<Component>::Of<DeadLayerItemInit> registered;

}  // namespace vobrk
