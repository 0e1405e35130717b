#include "engine/base/Kinds.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/Looks.h"
#include "game/battle/objects/GameResourceManager.h"

namespace vobrk {

namespace {

// Sticks for a while in what it struck.
class ArrowBullet : public BaseBullet {
public:
    static constexpr FP hitDestroyTime = 2;

    void ResetObj() override {
        BaseBullet::ResetObj();
        hideTimer.Remove();
    }

protected:
    void Leave(bool isBecauseOfLiveTime) override {
        if (isBecauseOfLiveTime) return BaseBullet::Leave(true);
        LockvaneManager::SyncedDisableBehaviour(Owner(), true);  // only timers are left, and many stick
        FP time = hitDestroyTime;
        if (atLeastDestroyTime != -1) {
            time += atLeastDestroyTime - LockvaneManager::Time();
            hideTimer.Set(
                [this] {
                    if (look) look->Show(false);
                },
                hitDestroyTime);
        }
        destroyTimer.Set([this] { GameResourceManager::SyncReturn(Owner()); }, time);
    }

private:
    OwnTimer hideTimer;
};

const Kinds<Component>::Of<ArrowBullet> registered;

}  // namespace

}  // namespace vobrk
