#include "engine/sim/casts/FastPhysicsManager.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/abilities/bullets/MoveHelper.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/Bullets.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LockstepUtils.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

// A change of course has five numbers. The first is one of these. The others depend on it: mostly two of its
// own, then the turn per second and the speed while turning.
enum MoveType {
    TurnBy,
    TurnToAngle,
    TurnToTarget,
    TurnToNearest,
    TurnToOwner,
    TrackOwner,
    YuJian,
    Surround = 9,
};

FP Tenths(int value) { return value * FP::EN1; }

}  // namespace

bool BaseBullet::IsSword() const { return !row->MoveParam.empty() && row->MoveParam[0] == YuJian; }

void BaseBullet::SetMoveChanges() {
    moveChangeIndex = 0;
    if (row->MoveChangeDeltaTime.empty() || !IsSetMove()) return;
    const std::vector<int>& params = row->MoveParam;
    if (IsSword())
        return yuJianTimer.Set([this] { StartYuJian(); }, Utils::ToMilliFP(row->MoveChangeDeltaTime[0]));
    SyncTimer::Recording recording(LockvaneManager::Timer(), moveChangeTimerIndex);
    int delay = 0;
    for (size_t k = 0; k < row->MoveChangeDeltaTime.size(); k++) {
        delay += row->MoveChangeDeltaTime[k];
        const int type = params.at(5 * k);
        if (type == Surround && k == 0) continue;  // the bullet already begins with that
        if (type != Surround && (type < TurnBy || type > TrackOwner)) {
            Log::Error("{0}: Bullet没有此类型的MoveType {1}", row->BulletName, type);
            continue;
        }
        if (type <= TurnToOwner) {
            (void)row->MoveSpeedChange.at(4 * k + 3);
            (void)row->SpreadDegreeChange.at(k);
        }
        LockvaneManager::Timer().SetTimer([this](int32_t) { MoveChange(); }, Utils::ToMilliFP(delay));
    }
}

void BaseBullet::SetFirstMove() {
    if (!row->MoveParam.empty() && row->MoveParam[0] == Surround) return MoveChange();
    std::vector<int> speed = row->MoveSpeed;
    if (speed.at(0) != 0) speed[0] += (addBulletSpeed * 1000).AsInt();
    moveHelper->SetBaseMove(speed, 0, spreadDegree, true, isDetermineSpreadDegree);
}

void BaseBullet::MoveChange() {
    const int change = moveChangeIndex;
    const std::vector<int>& speeds = row->MoveSpeedChange;
    const int* param = &row->MoveParam.at(5 * change);
    (void)row->MoveParam.at(5 * change + 4);
    auto spread = [&] { return row->SpreadDegreeChange.at(change); };
    auto holder = [](int index) { return PropertyManager::Instance()->GetHolder(index); };
    moveChangeIndex++;
    switch (param[0]) {
        case TurnBy:
            return moveHelper->SetArcTurnToAngleMove(speeds, 4 * change, spread(), Tenths(param[3]),
                                                     Utils::ToMilliFP(param[4]),
                                                     lvTransform2D()->rotation() + Tenths(param[1]), false);
        case TurnToAngle:
            return moveHelper->SetArcTurnToAngleMove(speeds, 4 * change, spread(), Tenths(param[3]),
                                                     Utils::ToMilliFP(param[4]), Tenths(param[1]), true);
        case TurnToTarget: {
            const PropertyHolder* target = holder(targetHolderIndex);
            return TurnTo(change, target && !target->isDead() ? target : nullptr);
        }
        case TurnToNearest:
            moveChangeIndex--;  // this change stays the current one until the answer is there
            return FindTarget({Utils::ToMilliFP(param[1]), Utils::ToMilliFP(param[2])},
                              [this, change](PropertyHolder* nearest) {
                                  moveChangeIndex++;
                                  if (nearest) targetHolderIndex = nearest->index;
                                  TurnTo(change, nearest);
                              });
        case TurnToOwner:
            return TurnTo(change, holder(holderIndex));
        case TrackOwner:
            return moveHelper->SetTrackTargetMove(speeds, 4 * change, holderIndex,
                                                  {Utils::ToMilliFP(param[1]), Utils::ToMilliFP(param[2])},
                                                  Utils::ToMilliFP(param[3]), param[4] == 0);
        case Surround:
            return moveHelper->SetSurroundMove(row->MoveParam, 5 * change, launcherFollowTransform.Get());
    }
}

void BaseBullet::TurnTo(int change, const PropertyHolder* target) {
    if (!target) return KeepHeading(change);
    moveHelper->SetArcTurnToPointMove(row->MoveSpeedChange, 4 * change, row->SpreadDegreeChange.at(change),
                                      Tenths(row->MoveParam[5 * change + 3]),
                                      Utils::ToMilliFP(row->MoveParam[5 * change + 4]), target->pos());
}

void BaseBullet::KeepHeading(int change) {
    moveHelper->SetArcTurnToAngleMove(
        row->MoveSpeedChange, 4 * change, 0, Tenths(row->MoveParam[5 * change + 3]),
        Utils::ToMilliFP(row->MoveParam[5 * change + 4]), lvTransform2D()->rotation(), true);
}

void BaseBullet::FindTarget(const LvVector2& size, std::function<void(PropertyHolder* nearest)> callBack) {
    const LvVector2 place = lvTransform2D()->position();
    auto answer = [self = LifeRef(this), place,
                   callBack = std::move(callBack)](const std::vector<FastPhysicsItem*>& items) {
        if (!self || self->isDestroy) return;
        callBack(dynamic_cast<PropertyHolder*>(Utils::FindNearestHolder(items, place)));
    };
    FastPhysicsManager::BoxCastAllInThread(place, size, std::move(answer), AimLayerMask());
}

// --- The sword that dives at an enemy, flies through it and turns back

void BaseBullet::StartYuJian() {
    const std::vector<int>& param = row->MoveParam;
    FindTarget({Utils::ToMilliFP(param.at(1)), Utils::ToMilliFP(param.at(2))},
               [this](PropertyHolder* nearest) {
                   if (!nearest) return;
                   yuJianAttacking = true;
                   targetHolderIndex = nearest->index;
                   moveHelper->SetArcTurnToHolderMove(row->MoveSpeedChange, 0, row->SpreadDegreeChange.at(0),
                                                      Tenths(row->MoveParam.at(3)),
                                                      Utils::ToMilliFP(row->MoveParam.at(4)), nearest->index);
               });
}

void BaseBullet::YuJianStrike(const FastPhysicsItem& item) {
    const auto* holder = item.customData.As<PropertyHolder>();
    if (!yuJianAttacking || isDestroy || !holder || holder->index != targetHolderIndex) return;
    yuJianAttacking = false;
    moveHelper->SetVariableSpeedLinearMove(row->MoveSpeedChange, 4, false);
    yuJianTimer.Set([this] { StartYuJian(); }, Utils::ToMilliFP(row->MoveSpeedChange.at(6)));
}

void BaseBullet::OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t) { YuJianStrike(item); }
void BaseBullet::OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t) { YuJianStrike(item); }

}  // namespace vobrk
