#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/LvVector2.h"
#include "engine/world/Component.h"
#include "game/battle/Looks.h"

namespace vobrk {

class BaseBullet;
class BaseDamage;
class BaseSkill;
class CheckNumLimitHelper;
class IAttackLayerMask;
class LvFollowTransform2D;
class PropertyHolder;
class SkillUser;
struct CreatePrefabCloneData;
struct LauncherConfigRow;
struct SkillPosRotHookData;

// Places the bullets of a skill. It aims, can turn while it fires, and decides the order of the shots. The
// skill owns it.
class BaseLauncher : public Component {
public:
    // `attackDeltaTime` is the interval between attacks; 0: there is none.
    virtual void Init(const std::string& config, FP attackDeltaTime, CreatePrefabCloneData* cloneData,
                      CheckNumLimitHelper* checkNumLimitHelper);
    virtual void InitUserSkillObj(Component* user, std::shared_ptr<const SkillPosRotHookData> hookData);

    virtual void Fire(int holderIndex, BaseDamage& damage);
    virtual FP GetLastTime() const = 0;  // from the first bullet to the last
    virtual void ChangeAttackIntervalTime(FP attackIntervalTime);

    virtual void SetWarningSprite(int /*holderIndex*/) {}
    virtual void SetWarningSpriteDisactive();

    std::vector<std::unique_ptr<IMarker>> warningSpriteList;

protected:
    void Aim(const PropertyHolder* holder);
    FP GetScale(const PropertyHolder* holder) const;  // of bullets
    const IAttackLayerMask* GetAttackLayerMask(const PropertyHolder* holder) const;
    LvVector2 CalculateOffset(const LvVector2& pos) const;
    void CreateBullet(const CreatePrefabCloneData& cloneData, const LvVector2& pos, FP rotation);
    // Does the work after this delay, or never if the launcher is gone by then: it is part of its user, which
    // may end earlier.
    void After(FP delay, std::function<void()> work);
    bool HasLineWarning() const;  // whether its skill shows a warning along each shot

    // The numbers of one of its row's lists, in thousandths or as `unit` says.
    std::vector<FP> ReadList(const std::vector<int>& list, FP unit = FP::EN3) const;
    // Fills in who fires the next bullet, and with what. False if nobody is there to fire.
    bool FillCloneData(int holderIndex, BaseDamage& damage);
    void MoveToHookedPlace();
    static LvVector2 GoFrom(const LvVector2& place, FP rotation, FP distance);
    // Shows a line along a shot. It turns with its muzzle.
    void ShowLine(IMarker& marker, const LvFollowTransform2D& muzzle, FP startLength, FP rotation) const;

    const LauncherConfigRow* row = nullptr;
    LvFollowTransform2D* followTra = nullptr;  // its rotation is the aim
    LvVector2 positionOffset;                  // of the muzzles
    FP bulletScaleY;                           // how broad a bullet is
    std::vector<int> warningSpreadDegreeList;  // for each muzzle, drawn before the shots
    CheckNumLimitHelper* checkNumLimitHelper = nullptr;
    Ref<SkillUser> user;                         // null unless the user is a trap or a bullet
    Ref<BaseBullet> bullet;                      // null unless the user is a bullet
    CreatePrefabCloneData* cloneData = nullptr;  // belongs to the skill; filled in before each bullet
    std::shared_ptr<const SkillPosRotHookData> hookData;

private:
    void CreateOne(const CreatePrefabCloneData& data, const LvVector2& pos, FP rotation);
    // While it fires, it turns in these steps.
    struct Turn {
        FP time, degree;
        FP attackDeltaTimeRatio;
    };
    std::vector<Turn> turns;
};

}  // namespace vobrk
