#pragma once
#include "engine/base/FP.h"
#include "engine/base/Kept.h"
#include "game/lockstep/LockvaneBehaviour.h"
#include "game/lockstep/MyLockvaneManager.h"

namespace vobrk {

class PlayableDirector;

// A cutscene in a level. While it plays the battle stands still, and all players see the same in the same
// tick.
class BaseTimelineItem : public LockvaneBehaviour, public ITimelineItem {
public:
    static inline Kept<FP> TimeLineTime{Lifetime::Scene};  // how long the cutscene that plays has run

    bool Tick() override;
    SceneObject* Owner() const override { return Component::Owner(); }

    void OnSyncedStart() override;

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    void FollowMadeObjects();
    void Play();

    FP duration;
    FP delayPlayTime;
    PlayableDirector* playableDirector = nullptr;
};

}  // namespace vobrk
