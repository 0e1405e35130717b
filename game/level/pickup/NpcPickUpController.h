#pragma once
#include "game/battle/control/IPickUpController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/GameBehaviour.h"
#include "game/level/pickup/InsideTriggers.h"

namespace vobrk {

// Lets a boss set off the triggers that it walks into.
class BossPickUpController : public GameBehaviour, public IPickUpController {
public:
    void OnSyncedUpdate() override;

protected:
    void ReadFields(FieldReader& reader) override;
    virtual int PickUpLayers() const { return propertyHolder->pickUpLayerMask; }

private:
    FP nextPickUpTime;
    InsideTriggers insideTriggers;
};

class NpcPickUpController : public BossPickUpController {
protected:
    int PickUpLayers() const override;
};

}  // namespace vobrk
