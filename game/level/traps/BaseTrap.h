#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "game/battle/skills/SkillUser.h"

namespace vobrk {

class SerializeData;
class SizeSerialize;
class SkillHolder;
class WallHealth;
struct DamageParam;
struct TrapConfigRow;

// A trap uses the skills of its row at fixed times, whether or not somebody is near. Some traps can be
// broken.
class BaseTrap : public SkillUser {
public:
    enum class Target { AllCamp, PlayerCamp, EnemyCamp };  // levels store the numbers
    enum class KeepSkillHolderState { WaitBegin, Start, Hold, End, DeltaTime };

    BaseTrap();
    ~BaseTrap();

    const TrapConfigRow* row = nullptr;
    WallHealth* wallHealth = nullptr;  // null: nothing can break it
    Target target = Target::AllCamp;
    bool isDestroy = false;  // it is broken, and disappears when its last skill is over

    bool CanBegin();
    virtual void Destroy();

    // For the view. Entries are counted from 0, in the order of the row.
    std::function<void(int index, KeepSkillHolderState state)> onKeepSkillHolderStateChangeAction;
    std::function<void()> onSyncedStart, onDestroy;

    int AttackLayerMask() const override { return masks.attack; }
    int AimLayerMask() const override { return masks.aim; }
    int FriendAttackLayerMask() const override { return masks.friendAttack; }
    int FriendFindLayerMask() const override { return masks.friendFind; }
    bool IsTarget(int targetKind, const SceneObject* target, const ITargetHolder* targetHolder,
                  int selfHolderIndex) const override;
    void RefreshLayerMask();

    std::vector<LvVector2> GetBeatBackDirectionArray(
        const std::vector<FastPhysicsItem*>& items) const override;

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    virtual void OnHurt(const DamageParam& damageParam, int damage);

    // A time that the level gives in milliseconds; 0 if it gives none.
    static FP TimeOf(SerializeData& data, std::string_view key);

    SerializeData* serializeData = nullptr;
    SizeSerialize* sizeSerialize = nullptr;
    FastPhysicsItem* fastPhysicsItem = nullptr;
    FP delayTime;  // until it begins

private:
    struct KeepSkillHolderData {
        FP deltaTimeArray[4];  // how long each state after the first lasts
        FP nextStateTime;
        KeepSkillHolderState curState = KeepSkillHolderState::WaitBegin;
        int skillHolderIndex = 0;
        FP nextUseSkillHolderTime;
    };
    struct TimedUse {
        int index;
        FP deltaTime, nextUseSkillTime;
    };
    void ReadUses();
    void UpdateKept(int index);

    struct {
        int attack = 0, aim = 0, friendAttack = 0, friendFind = 0;
    } masks;

    std::unique_ptr<SkillHolder> skillHolder, onDestroySkillHolder, keepSkillHolder;  // each may be null
    std::vector<TimedUse> timedUses;
    std::vector<KeepSkillHolderData> keepSkillHolderDataArray;
    FP delayDestroyTime;
    bool isBegin = true;
    FP beginTime;
};

}  // namespace vobrk
