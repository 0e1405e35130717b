#pragma once
#include <memory>
#include <vector>

#include "engine/base/FP.h"
#include "engine/base/Kinds.h"
#include "engine/base/Ref.h"

namespace vobrk {

class IKeptEffect;
class PropertyHolder;
class SceneObject;
struct BuffSkillConfigRow;

// What changes an entity for a while, as a row of BuffSkillConfig says. Its container makes and ends it. Each
// kind of buff is a class that registers itself:
//     static const Kinds<BaseBuffSkill>::Of<PropertyBuffSkill> registered;
class BaseBuffSkill : public Object {
public:
    BaseBuffSkill();
    ~BaseBuffSkill();

    // Takes effect, together with its companions. `addHolderIndex` is the entity that gave it,
    // `targetHolderIndex` the one that it is about.
    virtual void Init(PropertyHolder& holder, const BuffSkillConfigRow& row, int addHolderIndex,
                      int targetHolderIndex, int index);
    virtual void OnDelete();                                         // ends
    virtual void Stop() {}                                           // ends what it keeps running, not itself
    virtual void Update(FP /*time*/) { restsUntil = FP::MaxValue; }  // once a tick, unless it rests

    virtual void OnCharacterDead();
    virtual void OnCharacterReborn();
    virtual void OnCharacterDestroy() { Destroy(); }

    // A row may ask for a type of weapon or of skill holder. Without it the buff is there but does nothing.
    void CheckAddProperty(bool isForceRemove);

    int index = -1;  // the handle in its container; -1: it has ended
    PropertyHolder* holder = nullptr;
    const BuffSkillConfigRow* row = nullptr;
    int addHolderIndex = 0;
    int targetHolderIndex = 0;
    FP duration;                  // -1: until it is taken away
    FP mult = 1;                  // the factor by which relics strengthen it, for kinds that pass it on
    bool isStopDuration = false;  // the time doesn't run out while this is set
    FP restsUntil;                // its Update does nothing before that, unless its bearer revives
    std::vector<int> extraBuffSkillIndexList;  // its companions

protected:
    // What this kind of buff changes in its bearer. The two calls alternate, beginning with the first.
    virtual void ChangeProperty() {}
    virtual void DeleteProperty() {}
    virtual void Destroy();  // destroys what it has made, when it or its bearer has ended

    virtual bool HasBodyEffects() const { return true; }  // whether row->EffectPrefab is shown on the bearer

    void SetEffectIsActive(bool isActive);  // hides its lasting effects, or shows them while the bearer lives

private:
    bool IsWeaponDamageTypeRight() const;
    bool IsSkillHolderTypeRight() const;
    void ShowEffects(bool isShow);

    bool isAddProperty = false;
    bool effectIsActive = true;
    std::vector<std::unique_ptr<IKeptEffect>> effectList;
    std::vector<Ref<SceneObject>> effectObjectList;  // armours and the like, which take part in the battle
    int soundIndex = -1;
};

// Acts again and again while it lasts.
class UpdateBuffSkill : public BaseBuffSkill {
public:
    void Init(PropertyHolder& holder, const BuffSkillConfigRow& row, int addHolderIndex,
              int targetHolderIndex, int index) override;
    void OnCharacterDead() override;
    void OnCharacterReborn() override;
    void Update(FP time) override;

protected:
    virtual void OnUpdate() = 0;

private:
    FP interval;
    FP nextUpdateTime;
    bool isDead = false;
};

}  // namespace vobrk
