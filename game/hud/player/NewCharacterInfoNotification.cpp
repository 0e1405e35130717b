#include <cmath>

#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Skills.h"
#include "game/config/tables/Weapons.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/PanelClass.h"
#include "game/ui/goods/WeaponStats.h"
#include "game/view/characters/PlayerFace.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

namespace {

// "12.3%" of a number that counts thousandths.
std::string Percent(int thousandths) { return Text("{0}%", std::max(0, thousandths) / 10.0); }

std::string AttacksPerSecond(const BaseWeapon& weapon) {
    const int hundredths = FP::RoundTraditional(weapon.attackInterval() * 100).AsInt();
    return hundredths > 0 ? Text("{0:.2f}", 100.0 / hundredths) : "0";
}

// How much longer or shorter than usual the wait for the skill is.
std::string IntervalChange(const PropertyHolder& player) {
    const SkillHolder* skills = player.skillController ? player.skillController->skillHolder.get() : nullptr;
    const AttackIntervalSkillCondition* interval =
        skills && !skills->skillContainerArray.empty()
            ? skills->skillContainerArray[0]->attackIntervalSkillCondition
            : nullptr;
    if (!interval || interval->row->AttackInterval <= 0) return "0";
    const FP share = interval->attackDeltaTime() * 100000 / interval->row->AttackInterval;
    const int shorter = FP::RoundTraditional(FP(100) - share).AsInt();
    return shorter == 0 ? "0" : Text("{0}{1}%", shorter > 0 ? "-" : "+", std::abs(shorter));
}

std::array<std::string, 9> AttributesOf(PropertyHolder& player) {
    const auto [least, most] = player.GetDamageValue();
    std::array<std::string, 9> texts{
        std::to_string(player.health->maxHP),
        std::to_string(player.health->maxShield),
        Text("{0}-{1}", std::max(1, least), std::max(1, most)),
        "0",
        std::to_string(std::max(0, FP::RoundTraditional(player.GetSpeed() * 1000).AsInt())),
        Text("{0}%", std::max(0, player.GetDodgeProbaility() / 10)),
        IntervalChange(player),
        "0",
        "0"};
    const BaseWeapon* weapon = player.equipmentManager->weapon.Get();
    if (!weapon) return texts;
    texts[3] = AttacksPerSecond(*weapon);
    if (!weapon->skillRow) return texts;
    const std::vector<int>& damageType = weapon->skillRow->DamageType;
    const SkillConfigRow* first = FirstSkillOf(*weapon->weaponRow);
    const int chance = (first ? first->CriticalChance : 0) + player.GetAddCriticalChange(damageType);
    texts[7] = Text("{0}%", std::lrint(std::max(0, chance) / 10.0));
    texts[8] = Percent(weapon->skillRow->CriticalDamageMul + player.GetAddCriticalDamgeMul(damageType));
    return texts;
}

// What makes the run harder, or gives something for it.
struct FactorSlots : Elements {
    struct Slot : Elements {
        EL(Button, Icon);
        EL(Label, NameText);
    };
    Numbered<Slot> Factor{*this, "Factor", 6};

    // The rest stays locked.
    template <class Find>
    void Show(const std::vector<int>& ids, Find find) {
        for (int i = 0; i < Factor.Count(); i++) {
            const bool isThere = i < std::ssize(ids) && find(Factor[i], ids[i]);
            Factor[i].NameText->SetActive(isThere);
            Factor[i].Icon->color.a = isThere ? 1 : 0.4f;
            if (!isThere) Factor[i].Icon->SetSprite("Signs/lock");
        }
    }
};

template <class Row>
bool ShowFactor(FactorSlots::Slot& slot, const Row* row, const std::string Row::*sprite) {
    if (!row) return false;
    const UIUtils::Tip tip{row->Translate(row->Name_TxLocalize),
                           row->Translate(row->Introduction_TxLocalize)};
    slot.Icon->SetSprite(row->*sprite);
    slot.NameText->text = tip.title;
    UIUtils::SetTipsBtn(*slot.Icon, [tip] { return tip; });
    return true;
}

// What the player's hero can do just now, with which weapon, and under which factors. A run played alone
// waits meanwhile.
class NewCharacterInfoNotification : public BaseUIPanel {
public:
    struct Attribute : Elements {
        EL(Label, Value);
    };
    EL(Label, titleText);
    EL(Button, closeBtn);
    EL(Image, headImage);
    Numbered<Attribute> ValueItem{*this, "ValueItem", 9};
    EL(Box, weaponObj);
    EL(Image, weaponBgImage);
    EL(Image, weaponImage);
    EL(Label, weaponNameText);
    EL(Label, normalObj);
    EL(Label, accumlateObj);
    Group<WeaponStats> weaponStats{*this, "weaponStats"};
    EL(Label, specialText);
    EL(Label, introduceText);
    EL(Label, noWeaponObj);
    EL(Box, lightObj);
    Group<FactorSlots> lightFactors{*this, "lightFactors"};
    EL(Box, darkObj);
    Group<FactorSlots> darkFactors{*this, "darkFactors"};

    void ShowWithParams(PropertyHolder* player) {
        if (!player) return Log::Error("holder == null");
        titleText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize(player->propertyConfig(), 0);
        ShowPlayerFace(*headImage, *player);
        const auto attributes = AttributesOf(*player);
        for (int i = 0; i < ValueItem.Count(); i++) ValueItem[i].Value->text = attributes[i];
        const BaseWeapon* weapon = player->equipmentManager->weapon.Get();
        weaponObj->SetActive(weapon);
        noWeaponObj->SetActive(!weapon);
        if (weapon) UpdateWeaponInfo(*weapon->weaponRow);
        UpdateFactorInfo();
        Show();
    }

protected:
    void OnShow() override {
        BaseUIPanel::OnShow();
        MyLockvaneManager::IsStopInSinglePlayerMode(true);
    }
    void OnHide() override { MyLockvaneManager::IsStopInSinglePlayerMode(false); }

private:
    void UpdateWeaponInfo(const WeaponConfigRow& row) {
        UIUtils::SetGameUIItem(static_cast<int>(ItemType::Weapon), row.WeaponName,
                               {.itemImage = weaponImage.Get(),
                                .rarityImage = weaponBgImage.Get(),
                                .nameText = weaponNameText.Get(),
                                .introduceText = introduceText.Get()});
        weaponStats->Show(row, nullptr);
        const bool isCharged = IsAccumlateWeapon(row);
        normalObj->SetActive(!isCharged);
        accumlateObj->SetActive(isCharged);
        const ForgingConfigRow* forging = ForgingConfig::Instance->TryGet(row.WeaponName);
        specialText->text = forging ? Utils::GetTranslationSafely("NewForging_001") +
                                          forging->Translate(forging->WeaponSpecial_TxLocalize)
                                    : Utils::GetTranslationSafely("NoSpecialInfomation");
    }

    void UpdateFactorInfo() {
        const RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
        constexpr int WithDarkFactors = 3;
        const bool isRun = !SceneName::IsLobby() && !SceneName::IsRoomScene();
        const bool isLight = isRun && !run.lightFactor.empty();
        lightObj->SetActive(isLight);
        darkObj->SetActive(isLight || (isRun && run.difficulty == WithDarkFactors));
        lightFactors->Show(run.lightFactor, [](auto& slot, int id) {
            return ShowFactor(slot, MaterialConfig::Instance->TryGet(id),
                              &MaterialConfigRow::UISpritePathSmall);
        });
        darkFactors->Show(run.darkFactor, [](auto& slot, int id) {
            return ShowFactor(slot, FactorConfig::Instance->TryGet(id), &FactorConfigRow::Sprite);
        });
    }
};
const PanelClass<NewCharacterInfoNotification> registered;

}  // namespace

}  // namespace vobrk
