#include "game/battle/drops/Items.h"

#include "engine/base/Text.h"
#include "engine/world/SerializeData.h"
#include "game/battle/Looks.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/skills/BaseSkill.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

template <class Table, class Row>
void Act(int itemType, const std::string& configId, const std::function<void(const Row&)>& action) {
    const Row* row = Table::Instance->Get(configId);
    if (action) return action(*row);
    Log::Error("type:{0} {1}暂无实现", itemType, configId);
}

// The object stores the row's key, for whoever picks it up.
SceneObject* Create(const std::string& prefab, const LvVector2& position, std::string_view key,
                    const std::string& id) {
    SceneObject* object = GameResourceManager::LoadSyncAndSyncInstantiate(prefab, position, 0);
    if (!object) return nullptr;
    auto* data = object->GetComponent<BuilderCreateSerializeData>();
    if (!data) data = object->AddComponent<BuilderCreateSerializeData>();
    data->SetValue(key, id);
    return object;
}

void Show(const SceneObject* object, const IPickupLook::Row& row) {
    if (auto* look = object ? object->GetComponent<IPickupLook>() : nullptr) look->ShowRow(row);
}

const std::string& OneOf(const std::string& prefab, const std::string& common) {
    return prefab.empty() ? common : prefab;
}

// Materials are counted by the index of their row. An unknown one is logged and not counted.
void ChangeMaterials(PropertyHolder& holder, const MaterialFallConfigRow& row, int sign) {
    for (size_t i = 0; i < row.MaterialConfig.size(); i++) {
        const int key = MaterialConfig::Instance->TryGetListIndex(row.MaterialConfig[i]);
        if (key < 0) {
            Log::Error("MaterialFallConfig {0}: no material {1}", row.ID, row.MaterialConfig[i]);
        } else if (sign > 0 || holder.materialDic.contains(key)) {
            holder.materialDic[key] += sign * row.Num.at(i);
        }
    }
}

}  // namespace

namespace Utils {

void ItemTypeAction(int itemType, const std::string& configId, const ItemActions& actions) {
    switch (static_cast<ItemType>(itemType)) {
        case ItemType::Weapon:
            return Act<WeaponConfig>(itemType, configId, actions.weapon);
        case ItemType::Gold:
            return Act<GoldConfig>(itemType, configId, actions.gold);
        case ItemType::Card:
            return Act<CardConfig>(itemType, configId, actions.card);
        case ItemType::SkillHolder:
            return Act<SkillHolderConfig>(itemType, configId, actions.skillHolder);
        case ItemType::Bottle:
            return Act<BottleConfig>(itemType, configId, actions.bottle);
        case ItemType::MaterialFall:
            return Act<MaterialFallConfig>(itemType, configId, actions.materialFall);
        case ItemType::CardPackage:
            if (const auto* row = NewCardPackageConfig::Instance->TryGet(configId);
                row && actions.cardPackage) {
                return actions.cardPackage(*row);
            }
            return Log::Error("type:{0} {1}暂无实现", itemType, configId);
    }
    throw std::runtime_error(Text("没有此类型的type：{0} configId：{1}", itemType, configId));
}

SceneObject* ItemTypeCreate(int itemType, const std::string& configId, const LvVector2& pos) {
    SceneObject* created = nullptr;
    auto make = [&]<class Row>(SceneObject* (*create)(const Row&, const LvVector2&)) {
        return [&created, &pos, create](const Row& row) { created = create(row, pos); };
    };
    ItemActions actions;
    actions.weapon = make(&CreateWeapon);
    actions.gold = [&](const GoldConfigRow& row) {
        created = GameResourceManager::LoadSyncAndSyncInstantiate(row.PrefabName, pos, 0);
    };
    actions.card = make(&CreateCard);
    actions.skillHolder = make(&CreateSkillHolderItem);
    actions.bottle = make(&CreateBottle);
    actions.materialFall = make(&CreateMaterialFall);
    ItemTypeAction(itemType, configId, actions);
    return created;
}

SceneObject* CreateWeapon(const WeaponConfigRow& row, const LvVector2& position) {
    SceneObject* object = GameResourceManager::LoadSyncAndSyncInstantiate(row.PrefabName, position, 0);
    Show(object, {{}, {}, row.Rarity});
    return object;
}

SceneObject* CreateSkillHolderItem(const SkillHolderConfigRow& row, const LvVector2& position) {
    SceneObject* object =
        Create("^^SkillHolderItem.prefab", position, SerializeDataKey::SkillHolderKey, row.Id);
    Show(object, {{}, {}, row.Rarity});
    return object;
}

SceneObject* CreateCard(const CardConfigRow& row, const LvVector2& position) {
    SceneObject* object =
        Create(OneOf(row.PrefabPath, "^^BaseCard.prefab"), position, SerializeDataKey::CardConfigKey, row.ID);
    Show(object, {row.GameSprite, {}, row.CardRarity});
    return object;
}

SceneObject* CreateMaterialFall(const MaterialFallConfigRow& row, const LvVector2& position) {
    return Create(OneOf(row.PrefabPath, "^^MaterialTrigger.prefab"), position, SerializeDataKey::ConfigKey,
                  row.ID);
}

SceneObject* CreateBottle(const BottleConfigRow& row, const LvVector2& position) {
    SceneObject* object =
        Create(OneOf(row.PrefabName, "^^CommonBottle.prefab"), position, SerializeDataKey::BottleKey, row.ID);
    Show(object, {row.SpritePath, row.AnimatorPath, row.Rarity});
    return object;
}

SceneObject* CreateTreasure(const TreasureConfigRow& row, const LvVector2& position) {
    return Create(row.PrefabName, position, SerializeDataKey::TreasureConfigKey, row.ID);
}

void HolderPickUpMaterialFall(PropertyHolder& holder, const MaterialFallConfigRow& row) {
    ChangeMaterials(holder, row, 1);
    if (!row.BottleConfig.empty()) holder.bottleManager->UseBottle(row.BottleConfig, 1, true);
}

void HolderThrowMaterialFall(PropertyHolder& holder, const MaterialFallConfigRow& row) {
    ChangeMaterials(holder, row, -1);
}

BaseSkill* HolderUseSkillOnce(PropertyHolder& holder, const std::string& skillConfig, bool isDeadSkill) {
    if (!isDeadSkill && holder.isDead()) {
        Log::Error("非法调用HolderUseSkillOnce {0}", holder.Owner()->name);
        return nullptr;
    }
    std::shared_ptr<BaseSkill> skill = BaseSkill::CreateSkill(skillConfig);
    skill->InitUserSkillObj(&holder);
    skill->UseSkillDirectly(holder.index);

    const size_t slot = holder.useSkillList.size();  // stays right, since entries never move
    holder.useSkillList.push_back(skill);
    int timer = -1;
    if (!isDeadSkill) {
        timer = LockvaneManager::Timer().SetTimer(
            [self = LifeRef(&holder), slot](int32_t) {
                if (!self) return;
                self->useSkillList[slot] = nullptr;
                self->useSkillDestroyTimerIndexList[slot] = -1;
            },
            skill->GetSkillLastTime());
    }
    holder.useSkillDestroyTimerIndexList.push_back(timer);
    return skill.get();
}

}  // namespace Utils

}  // namespace vobrk
