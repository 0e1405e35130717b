#include "game/abilities/launchers/BaseLauncher.h"

#include "engine/base/LvRandom.h"
#include "engine/world/Template.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/ForRow.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/Skills.h"
#include "game/core/Angles.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

bool LooksLeft(FP angle) { return angle > 90 || angle < -90; }

}  // namespace

void BaseLauncher::Init(const std::string& config, FP attackDeltaTime, CreatePrefabCloneData* data,
                        CheckNumLimitHelper* limit) {
    checkNumLimitHelper = limit;
    followTra = GetComponent<LvFollowTransform2D>();
    if (!followTra) throw std::runtime_error(Owner()->name + ": a launcher has an LvFollowTransform2D");
    row = LauncherConfig::Instance->Get(config);
    const std::vector<FP> times = ReadList(row->RotateTime), degrees = ReadList(row->RotateDegree, FP::EN1);
    for (size_t i = 0; i < times.size(); i++) {
        turns.push_back({times[i], degrees.at(i), attackDeltaTime == 0 ? FP() : times[i] / attackDeltaTime});
    }
    cloneData = data;
    cloneData->spreadDegree = row->SpreadDegree;
    if (!row->PositionOffset.empty()) {
        positionOffset = {Utils::ToMilliFP(row->PositionOffset[0]),
                          Utils::ToMilliFP(row->PositionOffset.at(1))};
    }
    bulletScaleY = 1;
    if (!HasLineWarning()) return;
    const auto made = GameResourceManager::LoadSync(row->BulletPath)->Make();
    if (auto* trigger = made->GetComponent<FastPhysicsTrigger>()) bulletScaleY = trigger->size.y;
}

std::vector<FP> BaseLauncher::ReadList(const std::vector<int>& list, FP unit) const {
    std::vector<FP> values;
    if (row->ArrayType == 0) {
        for (int value : list) values.push_back(value * unit);
    } else if (row->ArrayType == 1) {
        if (!list.empty()) values.assign(list.at(1), list[0] * unit);
    } else {
        throw std::runtime_error(Text("LauncherConfig {0}: 没有此arrayType {1}", row->ID, row->ArrayType));
    }
    return values;
}

bool BaseLauncher::HasLineWarning() const {
    const SkillConfigRow& skill = *cloneData->skillRow;
    return skill.WarningTime != 0 && skill.WarningType != 1 && skill.WarningEffectType != 4;
}

void BaseLauncher::InitUserSkillObj(Component* skillUser, std::shared_ptr<const SkillPosRotHookData> hook) {
    followTra->SetParent(skillUser ? skillUser->Owner() : nullptr, false);
    if (!skillUser) return;
    followTra->SetLocalPosition({});
    followTra->SetLocalRotation(0);
    user = ComponentCast<SkillUser>(skillUser);
    bullet = ComponentCast<BaseBullet>(skillUser);
    hookData = std::move(hook);
}

// --- Firing

void BaseLauncher::Fire(int holderIndex, BaseDamage& damage) {
    if (row->AimFrequency == 0) Aim(PropertyManager::Instance()->GetHolder(holderIndex));
    if (turns.empty()) return;

    struct Sweep {
        FP angle;
        int sign = 1;
    };
    auto sweep = std::make_shared<Sweep>();
    FP delay = damage.damageParam.damageDelayTime;
    auto begin = [this, sweep, holderIndex] {
        if (hookData && hookData->rot) {
            sweep->angle = *hookData->rot;
        } else if (PropertyManager::Instance()->GetHolder(holderIndex)) {
            sweep->angle = followTra->rotation();
        }
        if (row->IsAutoChangeRotateDirection && LooksLeft(sweep->angle)) sweep->sign = -1;
    };
    After(delay, begin);
    for (const Turn& turn : turns) {
        delay += turn.time;
        auto step = [this, sweep, degree = turn.degree] {
            sweep->angle += degree * sweep->sign;
            followTra->SetRotation(sweep->angle);
        };
        After(delay, step);
    }
}

void BaseLauncher::After(FP delay, std::function<void()> work) {
    LockvaneManager::Timer().SetTimer(
        [self = Ref(this), work = std::move(work)](int32_t) {
            if (self) work();
        },
        delay);
}

void BaseLauncher::Aim(const PropertyHolder* holder) {
    FP angle;
    const BasePhysicsController* physics = holder ? holder->physicsController : nullptr;
    auto ownDirection = [&] {
        return row->AimWay != 0 ? physics->moveRotationZ : physics->direction1RotationZ;
    };
    if (hookData && hookData->rot) {
        if (!bullet && !holder) return;
        angle = *hookData->rot;
    } else if (bullet) {
        angle = bullet->lvTransform2D()->rotation();
    } else if (!holder) {
        return;
    } else {
        const PropertyHolder* target = holder->GetTarget();
        const bool aims = row->PositionOffset.empty() ? !physics : row->AimWay == 0;
        if (target && aims) {
            angle = Utils::DirectionToDegree(target->pos() - followTra->position() - positionOffset);
        } else if (physics) {
            angle = ownDirection();
        }
    }
    if (row->AimTargetType == 0) followTra->SetRotation(0);
    if (row->AimTargetType == 1) followTra->SetRotation(angle);
    if (row->AimTargetType == 2) followTra->SetRotation(LooksLeft(angle) ? 180 : 0);
}

FP BaseLauncher::GetScale(const PropertyHolder* holder) const {
    if (bullet) return bullet->scaleMul;
    return holder ? holder->bulletScaleMul : FP(1);
}

const IAttackLayerMask* BaseLauncher::GetAttackLayerMask(const PropertyHolder* holder) const {
    if (holder) return holder;
    return user.Get();
}

bool BaseLauncher::FillCloneData(int holderIndex, BaseDamage& damage) {
    PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
    cloneData->holder = holder;
    cloneData->damage = damage.shared_from_this();
    cloneData->attackLayerMask = const_cast<IAttackLayerMask*>(GetAttackLayerMask(holder));
    return cloneData->attackLayerMask;
}

LvVector2 BaseLauncher::CalculateOffset(const LvVector2& pos) const {
    if (row->OffsetRadius == 0) return pos;
    const FP angle = LvRandom::Range(0, 361, RandomSeedType::Normal);
    const FP radius = Utils::ToMilliFP(LvRandom::Range(0, row->OffsetRadius + 1, RandomSeedType::Normal));
    return pos + LvVector2::RotateByOrigin({radius, 0}, angle);
}

void BaseLauncher::CreateBullet(const CreatePrefabCloneData& data, const LvVector2& pos, FP rotation) {
    const std::string& id = row->ID;  // still valid when the launcher is gone
    ForRow("LauncherConfig", id, [&] { CreateOne(data, pos, rotation); });
}

void BaseLauncher::CreateOne(const CreatePrefabCloneData& data, const LvVector2& pos, FP rotation) {
    const LvVector2 place = CalculateOffset(pos);
    const SkillConfigRow& skill = *cloneData->skillRow;
    const FP warningTime = skill.WarningType == 1 ? Utils::ToMilliFP(skill.WarningTime) : FP();
    SceneObject* made = skill.WarningType == 1
                            ? GameResourceManager::LoadSyncAndSyncInstantiate(
                                  row->BulletPath, place, rotation, warningTime, checkNumLimitHelper)
                            : GameResourceManager::LoadSyncAndSyncInstantiate(row->BulletPath, place,
                                                                              rotation, checkNumLimitHelper);
    if (!made) return;
    InitCloneObjs(made, data);
    auto* trigger = made->GetComponent<FastPhysicsTrigger>();
    if (warningTime == 0 || !trigger) return;
    std::shared_ptr<IMarker> marker = IMarker::Make(IMarker::Shape::Circle);
    marker->SetCircle(trigger->size.x, place);
    marker->SetHeight(data.holder, place);
    if (skill.IsPlayWarningAnim == 1) marker->PlayEffectAnim(warningTime);
    marker->Show(true);
    LockvaneManager::Timer().SetTimer([marker](int32_t) { marker->Show(false); }, warningTime);
}

void BaseLauncher::MoveToHookedPlace() {
    if (!hookData) return;
    hookData->pos ? followTra->SetPosition(*hookData->pos) : followTra->SetLocalPosition({});
}

LvVector2 BaseLauncher::GoFrom(const LvVector2& place, FP rotation, FP distance) {
    return place + Utils::DegreeToDirection(rotation) * distance;
}

void BaseLauncher::ChangeAttackIntervalTime(FP attackIntervalTime) {
    for (Turn& turn : turns) {
        if (turn.attackDeltaTimeRatio != 0) turn.time = turn.attackDeltaTimeRatio * attackIntervalTime;
    }
}

// --- Warnings

void BaseLauncher::SetWarningSpriteDisactive() {
    for (auto& marker : warningSpriteList) marker->Show(false);
}

void BaseLauncher::ShowLine(IMarker& marker, const LvFollowTransform2D& muzzle, FP startLength,
                            FP rotation) const {
    constexpr int length = 30;
    const LvVector2 place = muzzle.position() + positionOffset;
    marker.SetParent(muzzle.Owner());
    marker.SetLine(length, GoFrom(place, rotation, length / 2 + startLength), rotation);
    marker.Show(true);
}

}  // namespace vobrk
