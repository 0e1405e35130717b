#pragma once
#include <string>
#include <vector>

#include "engine/base/LvVector2.h"
#include "game/battle/drops/Protection.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class FastPhysicsItem;
struct GoldConfigRow;

// A piece of gold on the ground, which goes to whoever comes near enough. If several do so in the same tick,
// one of them is drawn.
class GoldItem : public LockvaneBehaviour,
                 public IPoolObj,
                 public IShoppingProtect,
                 public IThrowForSinglePlayer {
public:
    // Falls from `start` to `end`. Returns how long that takes; nobody can take it before.
    FP SetPosition(const LvVector2& start, const LvVector2& end);

    void PickUp(PropertyHolder& holder);

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    void Awake() override;
    virtual void HolderPickUp(const GoldConfigRow& row, PropertyHolder& holder);

private:
    void Collect(PropertyHolder& collector);

    std::string goldId;
    FastPhysicsItem* fastPhysicsItem = nullptr;
    int pickUpTick = 0;  // 0: nobody has asked yet
    std::vector<Ref<PropertyHolder>> pickUpHolderList;
};

// Energy for the card packages of whoever collects it.
class SoulItem : public GoldItem {
protected:
    void HolderPickUp(const GoldConfigRow& row, PropertyHolder& holder) override;
};

class StarItem : public GoldItem {
protected:
    void HolderPickUp(const GoldConfigRow& row, PropertyHolder& holder) override;
};

}  // namespace vobrk
