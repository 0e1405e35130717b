#pragma once
#include <memory>
#include <vector>

#include "engine/base/StateTracker.h"
#include "game/battle/drops/Protection.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/pack/BaseCard.h"
#include "game/lockstep/LockvaneBehaviour.h"

namespace vobrk {

class BaseSkillBuff;
class FastPhysicsItem;
class IWeaponLook;
class LvFollowTransform2D;
class PropertyHolder;
class SerializeData;
class SkillHolder;
struct SkillConfigRow;
struct WeaponConfigRow;

// A weapon: on the ground, in somebody's hand, or among the spare ones. Its carrier calls the functions below
// when that changes.
class BaseWeapon : public LockvaneBehaviour,
                   public ICloneObj,
                   public ISkinHolder,
                   public IShoppingProtect,
                   public IThrowForSinglePlayer {
public:
    BaseWeapon();
    ~BaseWeapon();

    const WeaponConfigRow* weaponRow = nullptr;
    PropertyHolder* holder() const { return _holder.Get(); }  // null while it lies on the ground
    std::unique_ptr<SkillHolder> skillHolder;                 // the attack, then the special skill
    SkillContainer* skillContainer = nullptr;                 // the attack's
    const SkillConfigRow* skillRow = nullptr;  // whose damage counts as the weapon's; may be none
    OrderedSet<int> damageTypeSet;             // of its attack
    bool isLongPressWeapon = false;            // monsters hold the button
    FastPhysicsItem* fastPhysicsItem = nullptr;
    LvFollowTransform2D* lvFollowTra = nullptr;

    FP attackInterval() const;
    bool hasSpecialSkill() const;

    bool PickUp(PropertyHolder& carrier);  // false: this carrier already had it once
    void Throw(PropertyHolder& thrower);
    void ActiveWeapon();     // it is taken in hand, and gives its cards
    void DisactiveWeapon();  // it isn't in hand any more
    void CharacterDead(PropertyHolder& carrier);
    void CharacterReborn(PropertyHolder& carrier);
    void CharacterDestroy(PropertyHolder& carrier);  // called before the weapon's object is destroyed

    // The buttons, as in SkillHolder. Nothing happens before the weapon's start.
    void StartAccumulator(int index);
    void EndAccumulator(int index);
    void StopAccumulator(int index);
    void StopAllAccumulator();
    void Reload();

    void AddSkillBuff(const std::shared_ptr<BaseSkillBuff>& buff);
    void RemoveSkillBuff(const std::shared_ptr<BaseSkillBuff>& buff);

    void Init(const BaseCloneData& baseCloneData) override { skinRow = baseCloneData.skinRow; }
    void OnSyncedStart() override;

protected:
    void Awake() override;

private:
    void SetParent(SceneObject* parent);
    void ForgetMagazine(PropertyHolder& carrier) const;

    Ref<PropertyHolder> _holder;
    std::vector<int> carriers;                          // everybody who ever had it, by index
    TrackableList<std::unique_ptr<BaseCard>> cardList;  // the carrier has these while the weapon is in hand
    IWeaponLook* renderController = nullptr;
    bool isSyncedStart = false;
};

}  // namespace vobrk
