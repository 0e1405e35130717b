#include "game/battle/drops/Items.h"
#include "game/battle/drops/Protection.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/pickup/BasePickUpController.h"
#include "game/level/shops/ShopStand.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPositions.h"
#include "game/ui/goods/WeaponStats.h"
#include "game/view/panels/CardTips.h"
#include "game/view/panels/GameItems.h"
#include "game/view/panels/SecondsLeft.h"

namespace vobrk {

using Event = EventName::GameEvent;

namespace {

// Describes the thing that the player would take or buy now, and says whether a weapon is better than the
// player's.
class NewPickUpShowSubPanel : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(Event::OnPickUpChange, On(this, &NewPickUpShowSubPanel::Show));
        lowPlace = cardObj->anchoredPosition;
        cardObj->SetActive(false);
        lockObj->SetActive(false);
    }

    void Update() override {
        if (!lockObj->Owner()->IsActiveSelf()) return;
        const int left = SecondsLeft(unlockTime);
        lockObj->SetActive(left > 0);
        lockTimeText->text = Text("{0}s", left);
    }

private:
    EL(Image, cardObj);
    EL(Box, weaponObj);
    EL(Label, weaponNameText);
    EL(Label, weaponIntroduceText);
    EL(Image, normalImageObj);
    EL(Image, accumlateImageObj);
    Group<WeaponStats> weaponStats{*this, "weaponStats"};
    EL(Box, otherObj);
    EL(Image, otherIconBgImage);
    EL(Image, otherIconImage);
    EL(Label, otherNameText);
    EL(Label, otherIntroduceText);
    EL(Image, otherCanNotThrowImageObj);
    Group<CardTipsPanel> cardComboObj{*this, "cardComboObj"};
    EL(Image, lockObj);
    EL(Label, lockTimeText);

    using Data = BasePickUpController::Data;

    void Show(const Data* data) {
        const bool isKnown = data && Describe(*data);
        cardObj->SetActive(isKnown);
        if (!isKnown) return;
        Raise(Event::OnForceHideTalk);
        const PropertyHolder* player = PropertyManager::LocalPlayer();
        if (player) LeaveFree(*player->Owner());
        auto* item = dynamic_cast<const IShoppingProtect*>(ThingOf(*data));
        const bool isLocked = player && item && !ShoppingProtectUtil::CanPick(*player, *item);
        lockObj->SetActive(isLocked);
        if (isLocked) unlockTime = item->shoppingProtectTime;
    }

    // Moves the card up if the player is low on the screen, where the card would cover them.
    void LeaveFree(const SceneObject& player) {
        const Vector2 place = Utils::GetScreenPosToCanvasWorldPos(Utils::GetGameObjectScreenPosition(player));
        const bool isLow = place.y < -100;
        cardObj->anchoredPosition = lowPlace + Vector2{0, isLow ? 355.0f : 0.0f};
    }

    static const Object* ThingOf(const Data& data) {
        return data.collider ? data.collider->customData.Get() : nullptr;
    }

    bool Describe(const Data& data) {
        if (data.weaponRow) return SetSubPanel(ItemType::Weapon, data.weaponRow->WeaponName);
        if (data.cardRow) return SetSubPanel(ItemType::Card, data.cardRow->ID);
        if (data.skillHolderRow) return SetSubPanel(ItemType::SkillHolder, data.skillHolderRow->Id);
        if (data.bottleRow) return SetSubPanel(ItemType::Bottle, data.bottleRow->ID);
        auto* trigger = dynamic_cast<const BaseTrigger*>(ThingOf(data));
        if (!trigger) return false;
        if (auto* stand = trigger->GetComponent<ShopStand>())
            return stand->curType > 0 && SetSubPanel(ItemType(stand->curType), stand->curItemConfig);
        return trigger->triggerType == TriggerType::Treasure && ShowChest(*trigger);
    }

    bool SetSubPanel(ItemType type, const std::string& configId) {
        const bool isWeapon = type == ItemType::Weapon;
        weaponObj->SetActive(isWeapon);
        otherObj->SetActive(!isWeapon);
        cardComboObj->SetActive(false);
        if (isWeapon) return ShowWeapon(configId);
        UIUtils::SetGameUIItem(static_cast<int>(type), configId,
                               {.itemImage = otherIconImage.Get(),
                                .rarityImage = otherIconBgImage.Get(),
                                .nameText = otherNameText.Get(),
                                .introduceText = otherIntroduceText.Get()});
        const auto* card = type == ItemType::Card ? CardConfig::Instance->TryGet(configId) : nullptr;
        otherCanNotThrowImageObj->SetActive(card && card->IsLock);
        if (card) cardComboObj->Show(*card, card);
        return true;
    }

    bool ShowWeapon(const std::string& configId) {
        UIUtils::SetGameUIItem(
            static_cast<int>(ItemType::Weapon), configId,
            {.nameText = weaponNameText.Get(), .introduceText = weaponIntroduceText.Get()});
        const WeaponConfigRow& row = *WeaponConfig::Instance->Get(configId.substr(0, configId.find('^')));
        const PropertyHolder* player = PropertyManager::LocalPlayer();
        const BaseWeapon* carried =
            player && player->equipmentManager ? player->equipmentManager->weapon.Get() : nullptr;
        weaponStats->Show(row, carried ? carried->weaponRow : nullptr);
        const bool isCharged = IsAccumlateWeapon(row);
        normalImageObj->SetActive(!isCharged);
        accumlateImageObj->SetActive(isCharged);
        return true;
    }

    bool ShowChest(const BaseTrigger& trigger) {
        const auto* row =
            TreasureConfig::Instance->TryGet(trigger.FindValue(SerializeDataKey::TreasureConfigKey));
        if (!row) return false;
        weaponObj->SetActive(false);
        otherObj->SetActive(true);
        otherIconBgImage->SetSprite("Panels/slot_0");
        otherIconImage->SetSprite("Goods/chest");
        otherNameText->text = row->Translate(row->Name_TxLocalize);
        otherNameText->textColor = Utils::Int2Color(row->Color);
        otherIntroduceText->text = row->Translate(row->Introduce_TxLocalize);
        otherCanNotThrowImageObj->SetActive(false);
        cardComboObj->SetActive(false);
        return true;
    }

    Vector2 lowPlace;
    FP unlockTime;
};

const PanelClass<NewPickUpShowSubPanel> registered;

}  // namespace

}  // namespace vobrk
