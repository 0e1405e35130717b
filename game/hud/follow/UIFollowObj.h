#pragma once
#include "game/core/EventBehaviour.h"
#include "game/hud/follow/SpeechBubble.h"
#include "game/hud/follow/StateGrid.h"

namespace vobrk {

class BulletNumSkillCondition;
class PropertyHolder;
class SkillContainer;
class UIFlyNum;
struct PropertyConfigRow;

// What hangs over an entity and moves with it: health, charge, reload, buffs, speech, and the numbers of what
// hits and heals it.
class UIFollowObj : public EventBehaviour, public Elements {
public:
    virtual void Init(PropertyHolder& holder);
    void OnCharacterDestroy();            // before it goes back to its pool
    void Follow(const Affine& toParent);  // from places of the scene

    void ResetObj() override;

protected:
    void Awake() override;
    void Update() override;

    void Hear(std::string_view event, Delegate listener);  // an event of this entity only
    static float ShareOf(FP begin, FP length);             // of a time that runs

    Ref<PropertyHolder> holder;
    bool hideBaseBar = false;  // another player's

    EL(Label, nickNameText);
    Group<StateGrid> otherStateGrid{*this, "otherStateGrid"};

private:
    EL(Box, bloodObj);
    EL(Box, shieldBar);
    EL(Box, bloodBar);
    EL(Slider, accumlatingBar);
    EL(Slider, reloadingBar);
    EL(Image, reloadIcon);
    Group<SpeechBubble> speak{*this, "speak"};

    void ShowBlood(bool isShow);
    void OnStateChange();
    void OnBeHurt(int damage, bool isCritical, PropertyHolder* attacker);
    void OnAddBlood(int amount);
    void OnReload(BulletNumSkillCondition* condition);
    void OnNewTalkBeginTime(FP duration, const std::string& id);
    void OnNewTalkEndTime();
    void OnCharacterDead();
    void OnCharacterReborn();
    void OnCharacterDisappear(bool isGone);
    void OnBuffAboveDisplayChange(int display);

    void ShowName();
    void ShowCharge();
    void ShowReload();
    const SkillContainer* Charging() const;
    float HeadHeight();
    float TopOfMecha(const PropertyHolder& mecha);

    UIFlyNum *beHurtNormalText = nullptr, *beHurtCriticalText = nullptr, *addBloodText = nullptr;
    float head = 0;                             // how far above its feet, unscaled
    const PropertyConfigRow* headOf = nullptr;  // the shape for which that was measured
    bool hideOtherStateGrid = false;
    Ref<BulletNumSkillCondition> bulletNumSkillCondition;  // the magazine that is filled
    FP timerBeginTime, talkingTime;                        // of a talk that takes its time; 0: none
};

}  // namespace vobrk
