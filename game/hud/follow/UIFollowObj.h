#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/Elements.h"
#include "engine/ui/Slider.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/core/EventBehaviour.h"

namespace vobrk {

class BulletNumSkillCondition;
class PropertyHolder;
class SkillContainer;
class UIFlyText;

// What hangs over an entity and moves with it: health, charge, reload, buffs, speech, and the numbers of what
// hits and heals it.
class UIFollowObj : public EventBehaviour, public Elements {
public:
    virtual void Init(PropertyHolder& holder);
    void OnCharacterDestroy();  // before it goes back to its pool

    void ResetObj() override;

protected:
    void Awake() override;
    void Update() override;
    void LateUpdate() override;
    int UpdateOrder() const override { return 1100; }  // when the camera has moved

    // An event of this entity only.
    void Hear(std::string_view event, Delegate listener);

    Ref<PropertyHolder> holder;
    bool hideBaseBar = false;  // another player's

    EL(Box, bloodObj);
    EL(Box, shieldBar);
    EL(Box, bloodBar);
    EL(Slider, accumlatingBar);
    EL(Slider, reloadingBar);
    EL(Image, reloadIcon);
    EL(Label, nickNameText);
    EL(Image, speakImage);
    EL(Label, speakText);

private:
    // The buffs that share an icon: how many, and the time that is left of the longest.
    struct StateSlider : Elements {
        EL(Slider, timeBar);
        EL(Image, iconImage);
        EL(Label, numText);
    };
    struct SpecialState : Elements {
        EL(Image, iconImage);
    };
    EL(Box, otherStateGrid);
    Rows<StateSlider> stateBar{*this, "stateBar"};
    Rows<SpecialState> specialState{*this, "specialState"};

    using Buff = std::shared_ptr<BuffSkillContainer::BuffSkillData>;
    struct ShownBuff {
        Buff data;
        int index;  // the record may be another's by now
        FP duration;
    };

    void ShowBlood(bool isShow);
    void OnStateChange();
    void OnBeHurt(int damage, bool isCritical, PropertyHolder* attacker);
    void OnAddBlood(int amount);
    void OnReload(BulletNumSkillCondition* condition);
    void OnNewTalkBeginTime(FP duration, const std::string& id);
    void OnNewTalkEndTime();
    void OnSpeak(const std::string& text, bool isForced);
    void OnForceHideSpeak(bool isHidden);
    void OnTalkBegin();
    void OnTalkEnd();
    void OnCharacterDisappear(bool isGone);
    void OnBuffAboveDisplayChange(int display);
    void OnBuff(std::vector<ShownBuff>& list, const Buff& data);

    void FollowHolder();
    void ShowCharge();
    const SkillContainer* Charging() const;
    void ShowBuffs();
    static float ShareOf(FP begin, FP length);

    UIFlyText *beHurtNormalText = nullptr, *beHurtCriticalText = nullptr, *addBloodText = nullptr;
    Vector2 speakOffset;  // how much larger the bubble is than its text
    float head = 0;       // how far above its feet
    bool isHideSpeak = false, hideOtherStateGrid = false;
    Ref<BulletNumSkillCondition> reload;
    FP timerBeginTime, talkingTime;  // of a talk that takes its time; 0: none
    int talkingTimerIndex = -1;
    std::vector<ShownBuff> buffs, specialBuffs;
};

}  // namespace vobrk
