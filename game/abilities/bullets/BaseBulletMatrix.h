#pragma once
#include "game/abilities/bullets/BaseBullet.h"

namespace vobrk {

// An area that gives buffs to whoever is in it, as long as they are. It may stay with somebody or follow
// them.
class BaseBulletMatrix : public BaseBullet {
public:
    // For the view: its last animation begins.
    std::function<void()> onEndAnimation;

    void Init(const BaseCloneData& baseCloneData) override;
    void Destroy(bool isBecauseOfLiveTime) override;
    void OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) override;
    void OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t triggerIndex) override {
        OnFastPhysicsItemEnter(item, triggerIndex);  // whoever came in dead counts once they are revived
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
    PropertyHolder* Watched() const;  // whom it goes with, or whose death ends it
    void FindOtherTarget();
    void Give(PropertyHolder& holder);
    void FollowTo(const PropertyHolder& watched);
    void ShowWith(const PropertyHolder& watched);
    void OnEndAnimation();

    FP liveTime, endAnimationTime;
    FP hitPropertyDestroyDelay;  // from the first one who steps in to its end; 0: it stays
    FP nextFindTargetTime;
    OrderedMap<int, std::vector<int>> buffSkillIndexDic;  // what it gave, by entity
    OwnTimer endAnimationTimer, hitPropertyDestroyTimer;
};

}  // namespace vobrk
