#include "game/abilities/skills/HitSkill.h"

#include "engine/world/SerializeData.h"
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/config/tables/Skills.h"
#include "game/core/Collections.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

using namespace CollisionType;

namespace {

const Kinds<BaseSkill>::Of<HitSkill> registered;

}  // namespace

LvFollowTransform2D* FindSkillHitTransform(SceneObject& user, int collisionType,
                                           const std::string& transformName) {
    std::string name = transformName;
    if (name.empty()) {
        bool isAhead = collisionType == 1 || collisionType == 4;
        name = isAhead ? "HitCenter" : collisionType == 3 ? "HitRectCenter" : "HitCircleCenter";
    }
    if (SceneObject* child = user.Find(name)) return child->GetComponent<LvFollowTransform2D>();
    auto* data = user.GetComponent<SerializeData>();
    return data ? data->FindObj<LvFollowTransform2D>(name) : nullptr;
}

ParamData GetHitShape(int collisionType, const LvVector2& center, FP rotation, const LvVector2& size,
                      FP radius, int angle, int layerMask) {
    if (collisionType == Rect || collisionType == RectCenter) {
        return FastPhysicsCastItemParamData2{center, size, rotation, layerMask};
    }
    FastPhysicsCastItemParamData1 circle{center, radius, 0, 0, layerMask};
    if (collisionType == Sector) {
        const FP half = angle / 2;  // whole degrees
        circle.startAngle = (rotation + FP(720) - half) % 360;
        circle.endAngle = (rotation + FP(720) + half) % 360;
    }
    return circle;
}

int GetHitLayerMask(const BaseDamage& damage, const IAttackLayerMask& attacker) {
    const int layerMask = attacker.GetLayerMask(damage.damageParam.target);
    const auto& heal = damage.addBloodParam;
    return heal ? layerMask | attacker.GetLayerMask(heal->addBloodTarget) : layerMask;
}

IMarker::Shape GetWarningShape(const SkillConfigRow& row, IMarker::Shape usual) {
    const int type = row.WarningEffectType;
    if (type == 0) return usual;
    return type > 0 && type <= 4 ? static_cast<IMarker::Shape>(type) : IMarker::Shape::Circle;
}

void HitSkill::Init() {
    baseDamage = castDamage = CastDamage::Create(skillRow->CollisionType);
    castDamage->InitConfig(*skillRow);
    BaseSkill::Init();
    cloneData.skill = this;
    auto length = [&](int i) { return Utils::ToMilliFP(Utils::TryGetValue(skillRow->AttackSize, i)); };
    switch (skillRow->CollisionType) {
        case Rect:
        case RectCenter:
            size = {length(0), length(1)};
            break;
        case Circle:
        case Sector:
            radius = Utils::ToMilliFP(skillRow->Radius);
            break;
        case None:
            break;
        default:
            throw std::runtime_error(
                Text("SkillConfig {0}: no CollisionType {1}", skillRow->Id, skillRow->CollisionType));
    }
    if (warningTime != 0) warningSprite = IMarker::Make(WarningShape());
}

IMarker::Shape HitSkill::WarningShape() const {
    switch (skillRow->CollisionType) {
        case Rect:
        case RectCenter:
            return GetWarningShape(*skillRow, IMarker::Shape::Rect);
        case Sector:
            return GetWarningShape(*skillRow, IMarker::Shape::Sector);
        default:
            return GetWarningShape(*skillRow, IMarker::Shape::Circle);
    }
}

void HitSkill::InitUserSkillObj(Component* user, std::shared_ptr<const SkillPosRotHookData> hookData) {
    BaseSkill::InitUserSkillObj(user, std::move(hookData));
    hitCenterFollowTra = nullptr;
    if (!user) return;
    hitCenterFollowTra =
        FindSkillHitTransform(*user->Owner(), skillRow->CollisionType, skillRow->CollisionTransformName);
    cloneData.skinRow = skinRow;
}

void HitSkill::RefreshSkinRow(const SkinConfigRow* skinRow) {
    BaseSkill::RefreshSkinRow(skinRow);
    cloneData.skinRow = skinRow;
}

void HitSkill::UseSkill(int holderIndex) {
    BaseSkill::UseSkill(holderIndex);
    SyncTimer::Recording recording(LockvaneManager::Timer(), syncTimerIndex);
    // A timer starts the cast, and ends with the skill. The cast's answer may still come after that, so
    // `mask` holds a reference.
    auto param = [this](PropertyHolder* holder) { return GetParam(holder); };
    auto mask = [user = user](PropertyHolder* holder) -> const IAttackLayerMask* {
        if (holder) return holder;
        return user.Get();
    };
    if (skillRow->CollisionType == None) {
        castDamage->HandleStateAndMoveSpeed(PropertyManager::Instance()->GetHolder(holderIndex));
    } else if (user) {
        auto beatBack = [user = user](const std::vector<FastPhysicsItem*>& items) {
            return user->GetBeatBackDirectionArray(items);
        };
        auto isThere = [user = LifeRef(user.Get())] { return user ? 1 : 0; };
        castDamage->DamageWithoutHolderHandle(holderIndex, param, beatBack, mask, skinRow, isThere);
    } else {
        castDamage->Damage(holderIndex, param, mask, skinRow);
    }
    if (skillRow->Effect.empty()) return;
    LockvaneManager::Timer().SetTimer([this, holderIndex](int32_t) { ShowEffects(holderIndex); },
                                      castDamage->damageParam.damageDelayTime);
}

FP HitSkill::GetLastTime() const {
    return castDamage->damageParam.damageDelayTime + BaseSkill::GetLastTime();
}

void HitSkill::ChangeAttackInterval(FP attackDeltaTime) {
    ChangeDamageTimes(*castDamage, attackDeltaTime);
    BaseSkill::ChangeAttackInterval(attackDeltaTime);
}

ParamData HitSkill::GetParam(const PropertyHolder* holder) const {
    const IAttackLayerMask* attacker = GetAttackLayerMask(holder);
    const int layerMask = attacker && HasPlace() ? GetHitLayerMask(*castDamage, *attacker) : 0;
    const FP scale = GetScale(holder);
    const LvVector2 area = user && user->attackSize ? *user->attackSize : size;
    return GetHitShape(skillRow->CollisionType, GetPos(), GetRot(), area * scale, radius * scale, Angle(),
                       layerMask);
}

int HitSkill::Angle() const { return skillRow->AttackSize.empty() ? 40 : skillRow->AttackSize[0]; }

bool HitSkill::HasPlace() const { return (hookData && hookData->pos) || hitCenterFollowTra; }

LvVector2 HitSkill::GetPos() const {
    if (hookData && hookData->pos) return *hookData->pos;
    return hitCenterFollowTra ? hitCenterFollowTra->position() : LvVector2();
}

FP HitSkill::GetRot() const {
    if (hookData && hookData->rot) return *hookData->rot;
    return hitCenterFollowTra ? hitCenterFollowTra->rotation() : FP();
}

void HitSkill::ShowEffects(int holderIndex) {
    if (!HasPlace()) return;
    PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
    cloneData.holder = holder;
    cloneData.scale = GetScale(holder);
    for (const std::string& effect : skillRow->Effect) Effects::Show(effect, GetPos(), &cloneData, GetRot());
}

void HitSkill::SetWarningSprite(int holderIndex) {
    BaseSkill::SetWarningSprite(holderIndex);
    if (!warningSprite) return;
    const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
    if (WarningShape() == IMarker::Shape::Sprite) {
        if (holder) warningSprite->SetHolder(*holder);
    } else {
        const bool isHooked = hookData && hookData->pos;
        warningSprite->SetParent(isHooked || !hitCenterFollowTra ? nullptr : hitCenterFollowTra->Owner());
        PlaceWarning(holder);
        if (skillRow->IsPlayWarningAnim == 1)
            warningSprite->PlayEffectAnim(Utils::ToMilliFP(skillRow->WarningTime));
    }
    warningSprite->Show(true);
}

void HitSkill::PlaceWarning(const PropertyHolder* holder) {
    const FP scale = GetScale(holder), rotation = GetRot();
    LvVector2 center = GetPos();
    switch (WarningShape()) {
        case IMarker::Shape::Rect:
            if (skillRow->CollisionType == Rect) {
                center = LvVector2::RotateByPoint(center + LvVector2(size.x * scale * FP::Half, 0), center,
                                                  rotation);
            }
            warningSprite->SetRect(size * scale, center, rotation);
            break;
        case IMarker::Shape::Sector:
            warningSprite->SetSector(radius * scale, center, Angle());
            break;
        default:
            warningSprite->SetCircle(FP::Two * radius * scale, center + HalfMove(holder));
    }
}

// If the attack moves its user, a circle is placed half-way along that move.
LvVector2 HitSkill::HalfMove(const PropertyHolder* holder) const {
    const std::vector<int>& move = skillRow->MoveParam;
    if (skillRow->CollisionType != Circle || Utils::TryGetValue(move, 3) == 0) return {};
    const BasePhysicsController* body = holder ? holder->physicsController : nullptr;
    const bool isAlongMove = castDamage->damageParam.attackerMoveType != 0;
    const FP rotation = !body ? FP() : isAlongMove ? body->moveRotationZ : body->direction1RotationZ;
    const LvVector2 way(Utils::ToMilliFP(move[1]), Utils::ToMilliFP(move[2]));
    return LvVector2::RotateByOrigin(way * FP::Half, rotation);
}

}  // namespace vobrk
