#include "game/abilities/skills/MoveSkill.h"

#include "game/abilities/skills/HitSkill.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/config/tables/Skills.h"
#include "game/core/Angles.h"
#include "game/core/Collections.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

const Kinds<BaseSkill>::Of<MoveSkill> registered;

constexpr FP HitAgainTime = FP::Half;
constexpr FP PlanTime = FP::EN1;  // the warning shows the way this long after its start

}  // namespace

void MoveSkill::Init() {
    SelfMovingSkill::Init();
    using Utils::ToMilliFP;
    const SkillConfigRow& row = *skillRow;
    maxLength = ToMilliFP(row.MaxLength);
    minLength = ToMilliFP(row.MinLength);
    speed = ToMilliFP(row.MoveSpeed);
    acceleratedSpeed = ToMilliFP(row.AcceleratedSpeed);
    sizeY = ToMilliFP(row.HitWidth);
    offsetY = {0, ToMilliFP(row.OffsetY)};
    endDelayTime = ToMilliFP(row.EndDelayTime);
    auto offset = [&](int i) { return ToMilliFP(Utils::TryGetValue(row.MoveOffset, i)); };
    targetOffset = {offset(0), offset(1)};
    if (warningTime != 0) warningSprite = IMarker::Make(GetWarningShape(row, IMarker::Shape::Rect));

    CreateOwnSkills(row.UseSkill);
    const auto* interval = skillContainer ? skillContainer->attackIntervalSkillCondition : nullptr;
    const FP attackDeltaTime = interval ? interval->limitAttackDeltaTime : FP();
    auto ratio = [&](FP time) { return attackDeltaTime == 0 ? FP() : time / attackDeltaTime; };
    for (int i = 0; i < static_cast<int>(ownSkills.size()); i++) {
        const FP begin = ToMilliFP(Utils::TryGetValue(row.UseSkillTimeParam, 2 * i));
        const FP delta = ToMilliFP(Utils::TryGetValue(row.UseSkillTimeParam, 2 * i + 1));
        loopTimes.push_back({begin, delta, ratio(begin), ratio(delta), 0});
    }
}

MoveSkill::~MoveSkill() { EndMove(); }

// How long a use takes. A skill that was made for a single use lives that long.
FP MoveSkill::GetLastTime() const {
    const FP time = BaseSkill::GetLastTime() + castDamage->damageParam.damageDelayTime;
    if (skillRow->MoveType == MoveType::FixedPlace || skillRow->MoveType == MoveType::Jump) return time;
    const FP farthest = maxLength + targetOffset.magnitude() + Utils::ToMilliFP(skillRow->OffsetRadius);
    const FP way = skillRow->MoveType == MoveType::Follow ? Utils::ToMilliFP(skillRow->FollowTime)
                                                          : GetMoveTime(farthest).value_or(0);
    return time + way + endDelayTime + FP::Half;
}

void MoveSkill::ChangeAttackInterval(FP attackDeltaTime) {
    BaseSkill::ChangeAttackInterval(attackDeltaTime);
    for (size_t i = 0; i < ownSkills.size(); i++) {
        LoopTime& times = loopTimes[i];
        if (times.beginRatio != 0) times.beginUseSkillTime = times.beginRatio * attackDeltaTime;
        if (times.deltaRatio != 0) times.useSkillDeltaTime = times.deltaRatio * attackDeltaTime;
        ownSkills[i]->ChangeAttackInterval(attackDeltaTime);
    }
}

// --- A use

void MoveSkill::UseSkill(int holderIndex) {
    const std::optional<LvVector2> shownPos = targetPos;
    BaseSkill::UseSkill(holderIndex);
    PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
    if (!holder) return;
    if (skillRow->MoveType == MoveType::FixedPlace) return ConveyorBelt(*holder, targetOffset);
    if (skillRow->MoveType == MoveType::Jump) {
        return FindTargetPos(*holder, [this, user = LifeRef(holder)](const LvVector2& pos) {
            if (user) ConveyorBelt(*user.Get(), pos);
        });
    }

    SyncTimer::Recording recording(LockvaneManager::Timer(), moveSkillSyncTimerIndex);
    TakeControl(*holder);
    const FP delay = castDamage->damageParam.damageDelayTime;
    Hold(*holder, delay);
    auto begin = [this, holderIndex, shownPos](int32_t) {
        if (!moved) return Finish(holderIndex);
        if (skillRow->MoveType == MoveType::Follow) return BeginMove(*moved.Get());
        if (shownPos) return CalculateTimeAndSetTimer(*moved.Get(), *shownPos);
        FindTargetPos(*moved.Get(), [this](const LvVector2& pos) {
            if (moved) CalculateTimeAndSetTimer(*moved.Get(), pos);
        });
    };
    LockvaneManager::Timer().SetTimer(begin, delay);
}

void MoveSkill::TakeControl(PropertyHolder& holder) {
    TakeOver(holder);
    moved = &holder;
    MapLogicPositionPower& power = holder.lvTransform2D()->mapLogicPositionPower;
    originalMapLogicPositionPower = std::exchange(power, MapLogicPositionPower::IsAllowGoOutWithMap);
    holder.SetKinematic(true);
}

// Moves the user at once. The first effect is shown where it was, the second one where it arrives.
void MoveSkill::ConveyorBelt(PropertyHolder& holder, const LvVector2& destination) {
    const LvVector2 start = PlaceOf(holder);
    if (skillRow->FollowEffect.size() >= 2) {
        constexpr std::string_view turned = "HasDirection";
        auto show = [&](std::string name, const LvVector2& place) {
            const bool isTurned = name.starts_with(turned);
            if (isTurned) name.erase(0, turned.size());
            Effects::Show(name, place, &EffectData(holder),
                          isTurned ? Utils::DirectionToDegree(destination - start) : FP());
        };
        show(skillRow->FollowEffect[0], start);
        show(skillRow->FollowEffect[1], destination);
    }
    holder.StopDoingThings();
    JumpTo(holder, destination);
}

void MoveSkill::Stop(int holderIndex) {
    SelfMovingSkill::Stop(holderIndex);
    targetPos.reset();
    EndMove();
}

void MoveSkill::Finish(int holderIndex) {
    EndMove();
    for (auto& skill : ownSkills) skill->Stop(holderIndex);
}

void MoveSkill::EndMove() {
    threadActionIndex++;
    RemoveTimers(*moveSkillSyncTimerIndex);
    hitHolderTime.clear();
    followEffectList.clear();
    PropertyHolder* holder = std::exchange(moved, {}).Get();
    if (!holder || !LockvaneManager::instance()) return;
    holder->movingSkill = nullptr;
    holder->lvTransform2D()->mapLogicPositionPower = originalMapLogicPositionPower;
    holder->SetKinematic(false);
    holder->SetLvColliderDisable(false, false);
    Release(*holder);
}

// --- On the way

void MoveSkill::HitBetween(PropertyHolder& holder, const LvVector2& from, const LvVector2& to, FP length,
                           FP rotation) {
    if (sizeY == 0) return;
    const FastPhysicsCastItemParamData2 box{(from + to) * FP::Half + offsetY,
                                            {length, sizeY * GetScale(&holder)},
                                            rotation,
                                            GetHitLayerMask(*castDamage, holder)};
    auto isOver = [self = Ref(this), action = threadActionIndex] {
        return !self || self->threadActionIndex != action;
    };
    auto attacker = [](PropertyHolder* holder) -> const IAttackLayerMask* { return holder; };
    auto canHit = [this, isOver](FastPhysicsItem& item) { return !isOver() && CanHitItem(item); };
    castDamage->DamageForMoveSkill(holder.index, box, attacker, isOver, canHit, skinRow);
}

bool MoveSkill::CanHitItem(const FastPhysicsItem& item) {
    const PropertyHolder* holder = PropertyHolder::Of(&item);
    if (!holder) return true;
    FP& next = hitHolderTime[holder->index];
    if (LockvaneManager::Time() < next) return false;
    next = LockvaneManager::Time() + HitAgainTime;
    return true;
}

void MoveSkill::CreateFollowEffect(PropertyHolder& holder) {
    for (const std::string& effect : skillRow->FollowEffect) {
        followEffectList.push_back(Effects::Keep(effect, EffectData(holder)));
    }
}

void MoveSkill::BeginLoopSkills() {
    for (LoopTime& times : loopTimes) times.nextUseTime = LockvaneManager::Time() + times.beginUseSkillTime;
}

void MoveSkill::UseLoopSkill(int holderIndex) {
    for (size_t i = 0; i < ownSkills.size(); i++) {
        if (LockvaneManager::Time() < loopTimes[i].nextUseTime) continue;
        loopTimes[i].nextUseTime += loopTimes[i].useSkillDeltaTime;
        ownSkills[i]->UseSkillDirectly(holderIndex);
    }
}

// --- The warning

void MoveSkill::SetWarningSprite(int holderIndex) {
    BaseSkill::SetWarningSprite(holderIndex);
    if (!warningSprite) return;
    if (skillRow->MoveType == MoveType::Follow) {
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        const PropertyHolder* target = holder ? holder->GetTarget() : nullptr;
        if (target) ShowWarning(*holder, PlaceOf(*target));
        return;
    }
    auto plan = [this, holderIndex] {
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!holder) return;
        FindTargetPos(*holder, [this, user = LifeRef(holder)](const LvVector2& pos) {
            targetPos = pos;
            if (user) ShowWarning(*user.Get(), pos);
        });
    };
    warningSpriteSetTargetTimer.Set(plan, PlanTime);
}

void MoveSkill::ShowWarning(PropertyHolder& holder, const LvVector2& destination) {
    switch (GetWarningShape(*skillRow, IMarker::Shape::Rect)) {
        case IMarker::Shape::Sprite:
            warningSprite->SetHolder(holder);
            break;
        case IMarker::Shape::Rect: {
            const LvVector2 start = PlaceOf(holder), way = destination - start;
            warningSprite->SetRect({way.magnitude(), sizeY * holder.scaleMul},
                                   start + offsetY + way * FP::Half, Utils::DirectionToDegree(way));
            if (skillRow->IsPlayWarningAnim == 1) warningSprite->PlayEffectAnim(warningTime - PlanTime);
            break;
        }
        default:
            break;
    }
    warningSprite->Show(true);
}

void MoveSkill::SetWarningSpriteDisactive(int holderIndex) {
    SelfMovingSkill::SetWarningSpriteDisactive(holderIndex);
    warningSpriteSetTargetTimer.Remove();
}

}  // namespace vobrk
