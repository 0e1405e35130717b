#include "engine/base/LvRandom.h"
#include "engine/world/Template.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/abilities/launchers/BaseLauncher.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/Skills.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

// Makes bullets, summons and areas. A launcher places them, or they appear at certain points of the user, or
// around it.
class CreatePrefabSkill : public BaseSkill {
public:
    ~CreatePrefabSkill() override {
        if (launcher) World::Destroy(launcher->Owner());
    }

    SkillCloneData* skillCloneData() override { return &cloneData; }

    void InitUserSkillObj(Component* newUser, std::shared_ptr<const SkillPosRotHookData> hook) override {
        BaseSkill::InitUserSkillObj(newUser, hook);
        if (launcher) launcher->InitUserSkillObj(newUser, hook);
        if (!newUser) return;
        createPrefabTraList.clear();
        for (int i = 0; i < useSkillerObj->ChildCount(); i++) {
            SceneObject* child = useSkillerObj->Child(i);
            auto* place = child->GetComponent<LvFollowTransform2D>();
            if (place && child->name.starts_with("BornPos")) createPrefabTraList.push_back(place);
        }
        warningSprite = nullptr;
        if (HasLine()) {
            warningSprite = IMarker::Make(IMarker::Shape::Line);
            cloneData.isDetermineSpreadDegree = skillRow->SpreadDegree != 0;
        }
        if (skillRow->WarningEffectType == 4) {
            warningSprite = IMarker::Make(IMarker::Shape::Sprite);
            auto* weapon = dynamic_cast<BaseWeapon*>(newUser);
            const PropertyHolder* body = weapon ? weapon->holder() : dynamic_cast<PropertyHolder*>(newUser);
            if (body) warningSprite->SetHolder(*body);
        }
        cloneData.skinRow = skinRow;
    }

    void UseSkill(int holderIndex) override {
        BaseSkill::UseSkill(holderIndex);
        SyncTimer::Recording recording(LockvaneManager::Timer(), syncTimerIndex);
        if (launcher) {
            launcher->Fire(holderIndex, *baseDamage);
        } else {
            LockvaneManager::Timer().SetTimer(
                [this, holderIndex](int32_t) {
                    const std::string row = Text("SkillConfig {0}", skillRow->Id);  // it may end the skill
                    Contained(row, [&] { Create(holderIndex); });
                },
                baseDamage->damageParam.damageDelayTime);
        }
        if (!user) baseDamage->HandleStateAndMoveSpeed(PropertyManager::Instance()->GetHolder(holderIndex));
    }

    void SetWarningSprite(int holderIndex) override {
        if (launcher) {
            for (auto& marker : launcher->warningSpriteList) SetWarningSpriteHeight(*marker, holderIndex);
            return launcher->SetWarningSprite(holderIndex);
        }
        BaseSkill::SetWarningSprite(holderIndex);
        if (!warningSprite) return;
        if (HasLine()) SetLineWarningSprite(*createPrefabTraList[0]);
        warningSprite->Show(true);
    }
    void SetWarningSpriteDisactive(int holderIndex) override {
        BaseSkill::SetWarningSpriteDisactive(holderIndex);
        if (launcher) launcher->SetWarningSpriteDisactive();
    }

    void ChangeAttackInterval(FP attackDeltaTime) override {
        BaseSkill::ChangeAttackInterval(attackDeltaTime);
        ChangeDamageTimes(*baseDamage, attackDeltaTime);
        if (launcher) launcher->ChangeAttackIntervalTime(attackDeltaTime);
    }
    void RefreshSkinRow(const SkinConfigRow* newSkinRow) override {
        BaseSkill::RefreshSkinRow(newSkinRow);
        cloneData.skinRow = newSkinRow;
    }

protected:
    void Init() override {
        baseDamage = std::make_shared<BaseDamage>();
        baseDamage->InitConfig(*skillRow);
        BaseSkill::Init();
        for (size_t i = 0; i < skillRow->CreatePrefabName.size(); i++) {
            if (i >= skillRow->PrefabNum.size() || skillRow->PrefabNum[i] < 0) {
                throw std::runtime_error("no PrefabNum for " + skillRow->CreatePrefabName[i]);
            }
        }
        cloneData.skill = this;
        cloneData.skillRow = skillRow;
        cloneData.damage = baseDamage;
        cloneData.spreadDegree = skillRow->SpreadDegree;
        if (skillRow->NumLimit != 0) limit.Init(skillRow->NumLimit);
        if (skillRow->Launcher.empty()) return;
        const std::string& path = LauncherConfig::Instance->Get(skillRow->Launcher)->LauncherPath;
        SceneObject* object = World::Instantiate(GameResourceManager::LoadSync(path));
        launcher = object->GetComponent<BaseLauncher>();
        if (!launcher) throw std::runtime_error(Text("{0}: {1} has no launcher", skillRow->Id, path));
        const auto* interval = skillContainer ? skillContainer->attackIntervalSkillCondition : nullptr;
        launcher->Init(skillRow->Launcher, interval ? interval->limitAttackDeltaTime : FP(), &cloneData,
                       &limit);
    }

    FP GetLastTime() const override {
        const FP time = baseDamage->damageParam.damageDelayTime + BaseSkill::GetLastTime();
        return launcher ? time + launcher->GetLastTime() + FP::Half : time;
    }

private:
    // Whether a warning shows the line of the shot. The shot then follows it exactly.
    bool HasLine() const {
        return !launcher && warningTime != 0 && skillRow->WarningType != 1 &&
               skillRow->WarningEffectType == 3 && !createPrefabTraList.empty() && skillRow->BornPosType != 2;
    }

    void SetLineWarningSprite(const LvFollowTransform2D& bornPlace) {
        constexpr int length = 30;
        const LvVector2 place = hookData && hookData->pos ? *hookData->pos : bornPlace.position();
        FP rotation = hookData && hookData->rot ? *hookData->rot : bornPlace.rotation();
        warningSpreadDegreeList.clear();
        for (size_t i = 0; i < createPrefabTraList.size() && skillRow->SpreadDegree != 0; i++) {
            const int most = skillRow->SpreadDegree;
            warningSpreadDegreeList.push_back(LvRandom::Range(-most, most + 1, RandomSeedType::Normal));
        }
        if (!warningSpreadDegreeList.empty()) rotation += warningSpreadDegreeList[0] * FP::EN1;
        warningSprite->SetParent(hookData && hookData->pos ? nullptr : bornPlace.Owner());
        warningSprite->SetLine(
            length, LvVector2::RotateByPoint(place + LvVector2(length / 2, 0), place, rotation), rotation);
    }

    void Create(int holderIndex) {
        PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        cloneData.holder = holder;
        cloneData.attackLayerMask = const_cast<IAttackLayerMask*>(GetAttackLayerMask(holder));
        if (!cloneData.attackLayerMask) return;
        std::vector<LvFollowTransform2D*> places = createPrefabTraList;
        if (skillRow->BornPosType == 3 && holder) {
            SceneObject* muzzle = holder->Owner()->Find("Weapon_RotateByDirection1/BornPos");
            auto* place = muzzle ? muzzle->GetComponent<LvFollowTransform2D>() : nullptr;
            if (place) places.push_back(place);
            if (!place) Log::Error("{0}下不存在Weapon_ RotateByDirection1/BornPos", holder->Owner()->name);
        }
        places.empty() || skillRow->BornPosType == 2 ? CreateAround(holder) : CreateAt(places);
    }

    // The names in the order of creating, each as often as its number says.
    std::vector<std::string> Names() const {
        std::vector<std::string> names;
        for (size_t i = 0; i < skillRow->CreatePrefabName.size(); i++) {
            names.insert(names.end(), skillRow->PrefabNum[i], skillRow->CreatePrefabName[i]);
        }
        return names;
    }

    void CreateAt(const std::vector<LvFollowTransform2D*>& places) {
        const std::vector<std::string> names = Names();
        for (size_t i = 0; i < places.size() && i < names.size(); i++) {
            cloneData.followTransform = places[i];
            if (i < warningSpreadDegreeList.size()) cloneData.spreadDegree = warningSpreadDegreeList[i];
            CreateOne(names[i], places[i]->position(), places[i]->rotation());
        }
    }

    void CreateAround(PropertyHolder* holder) {
        const std::vector<std::string> names = Names();
        if (names.empty()) return;
        const LvVector2 size = Utils::GetCalculateLegalPositionPrefabSize(holder, names[0]);
        const int count = int(names.size());
        auto create = [self = Ref(this), names, holder = LifeRef(holder),
                       hadHolder = holder != nullptr](const std::vector<LvVector2>& places) {
            if (!self || (hadHolder && !holder)) return;
            size_t next = 0;  // if the limit refuses an object, its place goes to the next one
            for (const std::string& name : names) {
                if (next < places.size() && self->CreateOne(name, places[next], 0)) next++;
            }
        };
        Utils::LegalPositionRequest request;
        request.createObjSize = size;
        request.createNum = count;
        if (hookData && hookData->pos) {
            request.playerPosition = *hookData->pos;
            if (holder) request.playerSize = Utils::SizeOnMap(*holder);
            Utils::CalculateLegalPosition(request, create);
        } else if (holder) {
            Utils::CalculateLegalPosition(*holder, size, count, create);
        } else if (user) {
            request.playerPosition = user->lvTransform2D()->position();
            request.playerSize = user->size;
            Utils::CalculateLegalPosition(request, create);
        } else {
            Log::Error("该物体{0}不具备CreatePrefabSkill功能", useSkillerObj ? useSkillerObj->name : "");
        }
    }

    bool CreateOne(const std::string& name, const LvVector2& place, FP rotation) {
        const bool isDelayed = skillRow->WarningType == 1 && warningTime != 0;
        SceneObject* made =
            isDelayed
                ? GameResourceManager::LoadSyncAndSyncInstantiate(name, place, rotation, warningTime, &limit)
                : GameResourceManager::LoadSyncAndSyncInstantiate(name, place, rotation, &limit);
        if (!made) return false;
        InitCloneObjs(made, cloneData);
        if (isDelayed) Mark(*made, name, place);
        return true;
    }

    // Marks the place where the object will appear after the warning.
    void Mark(const SceneObject& made, const std::string& name, const LvVector2& place) const {
        auto* bullet = made.GetComponent<BaseBullet>();
        const FP size = bullet ? bullet->fastPhysicsTrigger->size.x
                               : Utils::GetCalculateLegalPositionPrefabSize(cloneData.holder, name).x;
        std::shared_ptr<IMarker> marker = IMarker::Make(IMarker::Shape::Circle);
        marker->SetCircle(size, place);
        marker->SetHeight(cloneData.holder, place);
        marker->Show(true);
        LockvaneManager::Timer().SetTimer([marker](int32_t) { marker->Show(false); }, warningTime);
    }

    CreatePrefabCloneData cloneData;
    CheckNumLimitHelper limit;
    Ref<BaseLauncher> launcher;
    std::vector<LvFollowTransform2D*> createPrefabTraList;
    std::vector<int> warningSpreadDegreeList;
};

const Kinds<BaseSkill>::Of<CreatePrefabSkill> registered;

}  // namespace

}  // namespace vobrk
