#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "game/abilities/launchers/BaseLauncher.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/CloneData.h"
#include "game/config/tables/Bullets.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

namespace {

// Shots one after the other. Its children are groups of muzzles, which take turns.
class NormalBulletLauncher : public BaseLauncher {
public:
    void Init(const std::string& config, FP attackDeltaTime, CreatePrefabCloneData* data,
              CheckNumLimitHelper* limit) override {
        BaseLauncher::Init(config, attackDeltaTime, data, limit);
        look = GetComponent<ILauncherLook>();
        startLengthArray = ReadList(row->StartLength);
        delayTimeArray = ReadList(row->DelayTime);
        for (FP time : delayTimeArray) ratios.push_back(attackDeltaTime == 0 ? FP() : time / attackDeltaTime);
        for (int i = 0; i < Owner()->ChildCount(); i++) {
            SceneObject* child = Owner()->Child(i);
            auto* place = child->GetComponent<LvFollowTransform2D>();
            if (!place) continue;
            Group group{place, {}, warningSpriteList.size()};
            for (int j = 0; j < child->ChildCount(); j++) {
                auto* muzzle = child->Child(j)->GetComponent<LvFollowTransform2D>();
                if (!muzzle) continue;
                group.muzzles.push_back(muzzle);
                if (HasLineWarning()) warningSpriteList.push_back(IMarker::Make(IMarker::Shape::Line));
            }
            groups.push_back(std::move(group));
        }
        if (groups.empty() || startLengthArray.empty()) {
            throw std::runtime_error(Text("LauncherConfig {0}: no muzzles or no shots", row->ID));
        }
    }

    void Fire(int holderIndex, BaseDamage& damage) override {
        BaseLauncher::Fire(holderIndex, damage);
        MoveToHookedPlace();
        const LvVector2 start = followTra->position() + positionOffset;
        FP delay = damage.damageParam.damageDelayTime;
        for (size_t shot = 0; shot < startLengthArray.size(); shot++) {
            After(delay, [=, this, damage = damage.shared_from_this()] {
                Shoot(holderIndex, *damage, start, shot);
            });
            if (shot < delayTimeArray.size()) delay += delayTimeArray[shot];
        }
    }

    FP GetLastTime() const override {
        FP time;
        for (FP delay : delayTimeArray) time += delay;
        return time;
    }

    void ChangeAttackIntervalTime(FP interval) override {
        BaseLauncher::ChangeAttackIntervalTime(interval);
        for (size_t i = 0; i < ratios.size(); i++) {
            if (ratios[i] != 0) delayTimeArray[i] = ratios[i] * interval;
        }
    }

    void SetWarningSprite(int holderIndex) override {
        if (warningSpriteList.empty()) return;
        MoveToHookedPlace();
        SetWarningSpriteSingle(holderIndex, groups[0], 0);
    }

private:
    struct Group {
        LvFollowTransform2D* place;
        std::vector<LvFollowTransform2D*> muzzles;
        size_t firstMarker;
    };

    void Shoot(int holderIndex, BaseDamage& damage, LvVector2 start, size_t shot) {
        const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        // Only in this scene can shots come from nobody: the island itself shoots.
        if (!holder && SceneName::current() != "ManGrassSpecialIsland_101") return;
        if (!FillCloneData(holderIndex, damage)) return;
        const Group& group = groups[shot % groups.size()];
        cloneData->parentFollowTransform = group.place;
        if (row->AimFrequency == 1) Aim(holder);
        for (size_t i = 0; i < group.muzzles.size(); i++) {
            const LvFollowTransform2D& muzzle = *group.muzzles[i];
            const FP rotation = muzzle.rotation();
            const LvVector2 base = row->PositionType == 1 ? start : muzzle.position() + positionOffset;
            const LvVector2 place = GoFrom(base, rotation, startLengthArray[shot] * GetScale(holder));
            if (row->PositionType == 1) start = place;  // each begins where the last one was placed
            if (i < warningSpreadDegreeList.size()) cloneData->spreadDegree = warningSpreadDegreeList[i];
            cloneData->followTransform = group.muzzles[i];
            CreateBullet(*cloneData, place, rotation);
        }
        const bool isLast = shot + 1 == startLengthArray.size();
        if (look) look->OnShoot(holder, shot == 0, isLast);
        if (warningSpriteList.empty()) return;
        for (size_t i = 0; i < group.muzzles.size(); i++)
            warningSpriteList[group.firstMarker + i]->Show(false);
        if (!isLast) SetWarningSpriteSingle(holderIndex, groups[(shot + 1) % groups.size()], shot + 1);
    }

    // Draws the spread of the next shots already now, so that they follow the lines of their warnings.
    void SetWarningSpriteSingle(int holderIndex, const Group& group, size_t shot) {
        Aim(PropertyManager::Instance()->GetHolder(holderIndex));
        warningSpreadDegreeList.clear();
        for (size_t i = 0; i < group.muzzles.size(); i++) {
            FP rotation = group.muzzles[i]->rotation();
            if (row->SpreadDegree != 0) {
                const int spread =
                    LvRandom::Range(-row->SpreadDegree, row->SpreadDegree + 1, RandomSeedType::Normal);
                warningSpreadDegreeList.push_back(spread);
                rotation += spread * FP::EN1;
            }
            ShowLine(*warningSpriteList[group.firstMarker + i], *group.muzzles[i], startLengthArray[shot],
                     rotation);
        }
        cloneData->isDetermineSpreadDegree = row->SpreadDegree != 0;
    }

    std::vector<FP> startLengthArray, delayTimeArray, ratios;
    std::vector<Group> groups;
    ILauncherLook* look = nullptr;
};

const Kinds<Component>::Of<NormalBulletLauncher> registered;

}  // namespace

}  // namespace vobrk
