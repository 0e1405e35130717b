#pragma once
#include "game/battle/damage/CastDamage.h"
#include "game/battle/objects/CloneData.h"
#include "game/battle/skills/BaseSkill.h"

namespace vobrk {

// The values of CollisionType in SkillConfig and BuffSkillConfig.
namespace CollisionType {
enum { None, Rect, Circle, RectCenter, Sector };
}

// Where a skill or buff hits: the child of its user that the row names, or else the usual one for the shape;
// or none.
LvFollowTransform2D* FindSkillHitTransform(SceneObject& user, int collisionType,
                                           const std::string& transformName);

// The shape that a hit with this CollisionType reaches from this place. `angle` is for sectors.
ParamData GetHitShape(int collisionType, const LvVector2& center, FP rotation, const LvVector2& size,
                      FP radius, int angle, int layerMask);

// The layers that such a hit can reach.
int GetHitLayerMask(const BaseDamage& damage, const IAttackLayerMask& attacker);

// The marker that the row names, otherwise the usual one.
IMarker::Shape GetWarningShape(const SkillConfigRow& row, IMarker::Shape usual);

// Hits everything in a shape around its user.
class HitSkill : public BaseSkill {
public:
    void InitUserSkillObj(Component* user, std::shared_ptr<const SkillPosRotHookData> hookData) override;
    void RefreshSkinRow(const SkinConfigRow* skinRow) override;
    void UseSkill(int holderIndex) override;
    void SetWarningSprite(int holderIndex) override;
    void ChangeAttackInterval(FP attackDeltaTime) override;
    SkillCloneData* skillCloneData() override { return &cloneData; }

    std::shared_ptr<CastDamage> castDamage;  // the same object as baseDamage

protected:
    void Init() override;
    FP GetLastTime() const override;

private:
    IMarker::Shape WarningShape() const;
    void PlaceWarning(const PropertyHolder* holder);
    ParamData GetParam(const PropertyHolder* holder) const;
    int Angle() const;  // of the sector
    bool HasPlace() const;
    LvVector2 GetPos() const;
    FP GetRot() const;
    LvVector2 HalfMove(const PropertyHolder* holder) const;
    void ShowEffects(int holderIndex);

    Ref<LvFollowTransform2D> hitCenterFollowTra;
    LvVector2 size;
    FP radius = 1;
    SkillCloneData cloneData;
};

}  // namespace vobrk
