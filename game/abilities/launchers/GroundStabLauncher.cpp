#include "engine/base/Kinds.h"
#include "game/abilities/launchers/BaseLauncher.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/CloneData.h"
#include "game/config/tables/Bullets.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

namespace {

// Makes stabs one after the other along lanes, each farther out than the last. Each child is a lane.
class GroundStabLauncher : public BaseLauncher {
public:
    void Init(const std::string& config, FP attackDeltaTime, CreatePrefabCloneData* data,
              CheckNumLimitHelper* limit) override {
        BaseLauncher::Init(config, attackDeltaTime, data, limit);
        deltaLength = Utils::ToMilliFP(row->DeltaLength);
        deltaTime = Utils::ToMilliFP(row->DeltaTime);
        if (attackDeltaTime != 0) ratio = deltaTime / attackDeltaTime;
        for (int i = 0; i < Owner()->ChildCount(); i++) {
            auto* lane = Owner()->Child(i)->GetComponent<LvFollowTransform2D>();
            if (!lane) continue;
            lanes.push_back(lane);
            if (HasLineWarning()) warningSpriteList.push_back(IMarker::Make(IMarker::Shape::Line));
        }
    }

    void Fire(int holderIndex, BaseDamage& damage) override {
        BaseLauncher::Fire(holderIndex, damage);
        MoveToHookedPlace();
        for (LvFollowTransform2D* lane : lanes) {
            const LvVector2 start = lane->position() + positionOffset;
            const FP rotation = lane->rotation();
            for (int stab = 1; stab <= Count(); stab++) {
                After(damage.damageParam.damageDelayTime + deltaTime * (stab - 1),
                      [=, this, damage = damage.shared_from_this()] {
                          Stab(holderIndex, *damage, *lane, start, rotation, stab);
                      });
            }
        }
    }

    FP GetLastTime() const override { return deltaTime * (Count() - 1); }

    void ChangeAttackIntervalTime(FP interval) override {
        BaseLauncher::ChangeAttackIntervalTime(interval);
        if (ratio != -1) deltaTime = ratio * interval;
    }

    void SetWarningSprite(int holderIndex) override {
        if (warningSpriteList.empty()) return;
        MoveToHookedPlace();
        Aim(PropertyManager::Instance()->GetHolder(holderIndex));
        for (size_t i = 0; i < lanes.size(); i++) {
            ShowLine(*warningSpriteList[i], *lanes[i], deltaLength, lanes[i]->rotation());
        }
    }

private:
    int Count() const {
        constexpr int MaxLength = 20;
        return row->CreateNum == -1 ? LvMath::Floor(MaxLength / deltaLength).AsInt() : row->CreateNum;
    }

    void Stab(int holderIndex, BaseDamage& damage, const LvFollowTransform2D& lane, LvVector2 start,
              FP rotation, int number) {
        const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!holder || !FillCloneData(holderIndex, damage)) return;
        if (row->AimFrequency == 1) {
            Aim(holder);
            rotation = lane.rotation();
        }
        if (row->PositionType != 1) start = lane.position() + positionOffset;
        CreateBullet(*cloneData, GoFrom(start, rotation, number * deltaLength * GetScale(holder)),
                     row->IsRotate ? lane.rotation() : FP());
    }

    FP deltaLength, deltaTime, ratio = -1;
    std::vector<LvFollowTransform2D*> lanes;
};

const Kinds<Component>::Of<GroundStabLauncher> registered;

}  // namespace

}  // namespace vobrk
