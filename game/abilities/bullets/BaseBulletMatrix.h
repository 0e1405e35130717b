#pragma once
#include "game/abilities/bullets/BaseBullet.h"

namespace vobrk {

// An area that gives buffs to everybody in it, for as long as they stay. The area can stay with somebody or
// follow them.
class BaseBulletMatrix : public BaseBullet {
public:
    // For the view: called when the last animation begins.
    std::function<void()> onEndAnimation;

    void Init(const BaseCloneData& baseCloneData) override;
    void Destroy(bool isBecauseOfLiveTime) override;
    void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) override {
        OnFastPhysicsItemEnter(item, triggerIndex);  // also for somebody who came in dead and was revived
    }
    void OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t triggerIndex) override;
    void ResetObj() override;

protected:
    void Awake() override;
    void InitSkill() override;
    void Begin() override;
    bool canCollideStaticObj() const override { return false; }
    bool IsSetMove() const override;
    void Move() override;

private:
    PropertyHolder* Watched() const;  // the one that it follows, or whose death ends it
    void FindOtherTarget();
    void Give(PropertyHolder& holder);
    void FollowTo(const PropertyHolder& watched);
    void ShowWith(const PropertyHolder& watched);
    void OnEndAnimation();

    FP liveTime, endAnimationTime;
    FP hitPropertyDestroyDelay;  // lifetime after the first one has stepped in; 0: that doesn't end it
    FP nextFindTargetTime;
    OrderedMap<int, std::vector<int>> buffSkillIndexDic;  // the buffs that it gave, by entity
    OwnTimer endAnimationTimer, hitPropertyDestroyTimer;
};

}  // namespace vobrk
