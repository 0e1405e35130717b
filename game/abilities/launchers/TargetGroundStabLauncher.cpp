#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/abilities/launchers/BaseLauncher.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/config/tables/Bullets.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/Conversions.h"
#include "game/core/LayerName.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/LockstepUtils.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvFollowTransform2D.h"

namespace vobrk {

namespace {

// Hits the entities that are nearest to its user, within a square. Each one gets a bullet or buffs.
class TargetGroundStabLauncher : public BaseLauncher {
public:
    void Fire(int holderIndex, BaseDamage& damage) override {
        After(damage.damageParam.damageDelayTime,
              [=, this, damage = damage.shared_from_this()] { Search(holderIndex, damage); });
    }
    FP GetLastTime() const override { return 0; }

protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("createAtSelfPosition", createAtSelfPosition);
    }

private:
    using Items = std::vector<FastPhysicsItem*>;
    static constexpr int TurnsThingsIntoGold = 10000;  // a type of damage

    void Search(int holderIndex, const std::shared_ptr<BaseDamage>& damage) {
        const PropertyHolder* holder = PropertyManager::Instance()->GetHolder(holderIndex);
        if (!holder) return;
        const DamageParam& param = damage->damageParam;
        const bool wantsThings =
            std::count(param.damageType.begin(), param.damageType.end(), TurnsThingsIntoGold);
        int mask = holder->AimLayerMask();
        if (param.target == 2 || param.target == 3) mask = holder->FriendFindLayerMask();
        if (param.target == 6) mask = holder->GetLayerMask(6);
        if (wantsThings) mask = LayerUtil::GetLayerMask({LayerName::Equipment, LayerName::Trigger});

        const LvVector2 center = hookData && hookData->pos ? *hookData->pos : holder->pos();
        const Ref<BaseSkill> skill = cloneData->skill;
        auto answer = [=, self = Ref(this), use = cloneData->skill->skillUseIndex](const Items& items) {
            if (wantsThings) return TurnIntoGold(items, holderIndex);
            if (self && skill && skill->skillUseIndex == use)
                self->Strike(items, center, holderIndex, *damage);
        };
        FastPhysicsManager::BoxCastAllInThread(center, LvVector2(2 * Utils::ToMilliFP(row->Radius)), answer,
                                               mask);
    }

    static void TurnIntoGold(const Items& items, int holderIndex) {
        for (FastPhysicsItem* item : items) {
            SceneObject* object = item->Owner();
            int rarity = -1;
            auto* data = object->GetComponent<BuilderCreateSerializeData>();
            const std::string* card = data ? data->FindValue(SerializeDataKey::CardConfigKey) : nullptr;
            if (card && object->layer == int(LayerName::Trigger)) {
                rarity = CardConfig::Instance->Get(*card)->CardRarity;
            } else if (auto* weapon = object->GetComponent<BaseWeapon>();
                       weapon && object->layer == int(LayerName::Equipment)) {
                rarity = weapon->weaponRow->Rarity;
            }
            if (rarity < 0) continue;
            static constexpr const char* falls[] = {"GoldFall_TransWhite", "GoldFall_TransBlue",
                                                    "GoldFall_TransPurple", "GoldFall_TransOrange",
                                                    "GoldFall_TransRed"};
            const LvVector2 place = item->pos();
            GameResourceManager::SyncDestroy(object);
            Utils::FallAction({falls[rarity > 4 ? 0 : rarity]}, {}, {}, place, holderIndex, holderIndex);
        }
    }

    void Strike(const Items& items, const LvVector2& center, int holderIndex, BaseDamage& damage) {
        if (!FillCloneData(holderIndex, damage)) return;
        if (row->AttackNum == 1) {
            if (auto* nearest = dynamic_cast<PropertyHolder*>(Utils::FindNearestHolder(items, center))) {
                StrikeOne(*nearest, holderIndex);
            }
            return;
        }
        const std::vector<PropertyHolder*> holders = Candidates(items, center, damage.damageParam.target);
        if (cloneData->skillRow->Id.starts_with("Capybara_EatSkill")) return Eat(holders, holderIndex);
        int struck = 0;
        for (PropertyHolder* holder : holders) {
            if (struck == row->AttackNum) break;
            if (holder->isDead() || holder->cannotSetAsTarget) continue;
            cloneData->targetHolderIndex = holder->index;
            StrikeOne(*holder, holderIndex);
            struck++;
        }
    }

    // The nearest come first. If two are equally near, their names decide.
    static std::vector<PropertyHolder*> Candidates(const Items& items, const LvVector2& center, int target) {
        std::vector<PropertyHolder*> holders;
        for (FastPhysicsItem* item : items) {
            auto* holder = item->customData.As<PropertyHolder>();
            if (!holder || (target == 2 && holder->FollowTargetIndex() != 0)) continue;
            if (target == 6 && holder->isPlayer()) continue;
            holders.push_back(holder);
        }
        std::stable_sort(holders.begin(), holders.end(), [&](PropertyHolder* a, PropertyHolder* b) {
            const FP distanceA = LvVector2::DistanceSquared(a->pos(), center);
            const FP distanceB = LvVector2::DistanceSquared(b->pos(), center);
            return distanceA != distanceB ? distanceA < distanceB : a->Owner()->name < b->Owner()->name;
        });
        return holders;
    }

    void StrikeOne(PropertyHolder& holder, int holderIndex) {
        const SkillConfigRow& skill = *cloneData->skillRow;
        const bool isForFriends = skill.Target == 2 || skill.Target == 3;
        const bool givesBuffs = (isForFriends && !skill.AddBuffSkillToHit.empty()) ||
                                skill.Id.find("Combo_IceGodGrabPlayerSkill") != skill.Id.npos;
        if (!givesBuffs) {
            return CreateBullet(*cloneData, createAtSelfPosition ? followTra->position() : holder.pos(), 0);
        }
        if (!holder.skillController) return;
        for (const std::string& buff : skill.AddBuffSkillToHit) {
            holder.skillController->AddBuffSkill(buff, holderIndex, 0);
        }
    }

    // Its user eats the first ones. For each of them, its followers get a buff.
    void Eat(const std::vector<PropertyHolder*>& holders, int holderIndex) const {
        const std::vector<std::string>& buffs = cloneData->skillRow->AddBuffSkillToHit;
        std::vector<PropertyHolder*> followers;
        int eaten = 0;
        for (PropertyHolder* holder : holders) {
            if (holder->isDead()) continue;
            if (holder->cannotSetAsTarget || holder->propertyConfig().starts_with("Summoned_Capybara")) {
                if (holder->FollowTargetIndex() == holderIndex) followers.push_back(holder);
            } else if (holder->skillController && eaten < row->AttackNum && !buffs.empty()) {
                holder->skillController->AddBuffSkill(buffs[0], holderIndex, 0);
                holder->skillController->AddBuffSkill(buffs.at(1), holderIndex, 0);
                eaten++;
            }
        }
        for (PropertyHolder* follower : followers) {
            if (!follower->skillController) continue;
            for (int i = 0; i < eaten; i++)
                follower->skillController->AddBuffSkill(buffs.at(2), holderIndex, 0);
        }
    }

    bool createAtSelfPosition = false;
};

const Kinds<Component>::Of<TargetGroundStabLauncher> registered;

}  // namespace

}  // namespace vobrk
