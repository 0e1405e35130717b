#include "game/battle/control/InputManager.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/ConfigHelper.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Weapons.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/DreamRewards.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/ui/HeadIconUtil.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/WeaponStats.h"
#include "game/view/panels/CardTips.h"
#include "game/view/panels/GameItems.h"
#include "game/view/panels/PlayerPack.h"

namespace vobrk {

namespace {

constexpr int WeaponType = static_cast<int>(ItemType::Weapon), CardType = static_cast<int>(ItemType::Card),
              SkillType = static_cast<int>(ItemType::SkillHolder);

const WeaponConfigRow* WeaponOf(const std::string& config) {
    return WeaponConfig::Instance->TryGet(config.substr(0, config.find('^')));
}

// One of the rewards. Its back is all that is seen of a hidden one, until it is taken.
struct CardItem : Elements {
    struct Combo : Elements {
        EL(Image, Icon);
    };
    EL(Button, itemBtn);
    EL(Box, card);
    EL(Image, cardBgImage);
    EL(Image, cardImage);
    EL(Label, rarityText);
    EL(Label, nameText);
    EL(Label, introduceText);
    Group<WeaponStats> weaponStats{*this, "weaponStats"};
    EL(Image, accumlateImageObj);
    Rows<Combo> combo{*this, "combo"};
    EL(Image, heightLightImageObj);
    EL(Image, selectImageObj);
    EL(Image, lightObj);
    EL(Image, confirmObj);

    void ShowReward(const SelectRewardItemData& reward) {
        UIUtils::SetGameUIItem(reward.type, reward.config,
                               {.btn = itemBtn.Get(),
                                .itemImage = cardImage.Get(),
                                .rarityImage = cardBgImage.Get(),
                                .nameText = nameText.Get(),
                                .introduceText = introduceText.Get(),
                                .rarityText = rarityText.Get(),
                                .raritySpritePath = "Panels/card_"});
        const bool isHidden = reward.canSeeType != 0;
        weaponRow = reward.type == WeaponType ? WeaponOf(reward.config) : nullptr;
        introduceText->SetActive(!weaponRow || isHidden);
        weaponStats->SetActive(weaponRow && !isHidden);
        accumlateImageObj->SetActive(weaponRow && !isHidden && IsAccumlateWeapon(*weaponRow));
        if (isHidden) Hide(reward);
    }

    // What it can do beside the weapon that would make room for it.
    void RefreshWeaponItem(const WeaponConfigRow* replaced) {
        if (weaponRow) weaponStats->Show(*weaponRow, replaced);
    }

    void SetPreview(bool isOn) {
        for (Widget* part : {static_cast<Widget*>(heightLightImageObj.Get()),
                             static_cast<Widget*>(lightObj.Get()), static_cast<Widget*>(confirmObj.Get())}) {
            part->SetActive(isOn);
        }
        card->Owner()->localScale = isOn ? Vector2{1.08f, 1.08f} : Vector2{1, 1};
    }
    void SetTaken(bool isTaken) {
        SetPreview(isTaken);
        confirmObj->SetActive(false);
        selectImageObj->SetActive(isTaken);
        card->alpha = isTaken ? 1 : 0.4f;
    }
    void Reset() {
        SetPreview(false);
        selectImageObj->SetActive(false);
        card->alpha = 1;
    }

private:
    void Hide(const SelectRewardItemData& reward) {
        cardBgImage->SetSprite("Panels/card_0");
        cardImage->SetSprite("Signs/help");
        rarityText->text = "?";
        const std::string unknown = Utils::GetTranslationSafely("未知");
        nameText->text = introduceText->text = unknown;
        UIUtils::SetTipsBtn(*itemBtn, [unknown] { return UIUtils::Tip{unknown, unknown}; });
        if (reward.canSeeType != 1) return;
        nameText->text =
            Utils::FormatTerm("未知奖励", UIUtils::GetGameItemTypeName(reward.type, reward.config));
        if (reward.type == static_cast<int>(ItemType::Gold))
            introduceText->text = Utils::GetTranslationSafely("未知数量");
    }

    const WeaponConfigRow* weaponRow = nullptr;
};

// Where a new weapon or skill goes.
struct PackageItem : Elements {
    EL(Button, btn);
    EL(Image, itemBgImage);
    EL(Image, itemImage);
    EL(Image, yellowImageObj);
    EL(Image, redImageObj);
    EL(Label, warningTextObj);

    void Show(int type, const std::string& config) {
        const bool isFull = !config.empty();
        itemImage->SetActive(isFull);
        itemBgImage->SetActive(isFull);
        if (isFull)
            UIUtils::SetGameUIItem(type, config,
                                   {.itemImage = itemImage.Get(), .rarityImage = itemBgImage.Get()});
        SetHighLight(false);
    }
    void SetHighLight(bool isOn) {
        const bool isFull = itemImage->Owner()->IsActiveSelf();
        yellowImageObj->SetActive(isOn && !isFull);
        redImageObj->SetActive(isOn && isFull);
        warningTextObj->SetActive(isOn && isFull);
    }
};

struct PlayerSelectItem : Elements {
    EL(Image, headIconImage);
    EL(Image, playerIndexImage);
    EL(Image, itemImage);
    EL(Label, nameText);
};

struct Taken {
    const PropertyHolder* player;
    const SelectRewardItemData* reward;
};

// What the player may have for a reward potion, and then what they may take along to the next level. A tap
// shows which one is meant, another one takes it.
class CardRewardNotification : public BaseUIPanel {
public:
    EL(Label, titleText);
    EL(Label, introduceText);
    EL(Image, countObj);
    EL(Label, timeText);
    Rows<CardItem> cardItem{*this, "cardItem"};
    Rows<PackageItem> weaponPackage{*this, "weaponPackage"};
    Rows<PackageItem> skillHolderPackage{*this, "skillHolderPackage"};
    Rows<PlayerSelectItem> playerSelectItem{*this, "playerSelectItem"};
    EL(Button, ResetBtn);
    EL(Label, ResetTimes);

    int activeItemIndex = -1;  // shown as meant; -1: none

    void Show() override {
        if (!SceneName::IsIDB()) {
            for (const char* covered :
                 {"NewCharacterInfoNotification", "NewBackPackNotification", "NewCardActivationNotification"})
                UIPanelManager::HidePanel(covered);
        }
        BaseUIPanel::Show();
        ShowOffer();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(EventName::GameEvent::OnPlayerSelectReward,
                    On(this, &CardRewardNotification::OnPlayerSelectReward));
        ResetBtn->SetClick([this] { Reset(); });
    }

    void Update() override {
        if (isOfPotion && !IsChoosingOfPotion()) return Hide();
        if (rewardChoice->endTime <= 0) return;
        const float left =
            std::max(0.0f, std::ceil(rewardChoice->endTime.AsFloat() - LockvaneManager::TimeF()));
        timeText->text = Text("{0} s", static_cast<int>(left));
    }

private:
    static const PropertyHolder* Player() { return PropertyManager::Instance()->localPlayer.Get(); }

    static bool IsChoosingOfPotion() { return Player() && dreamRewards->IsChoosing(Player()->index); }

    void ShowOffer() {
        const PropertyHolder* player = Player();
        if (!player) return;
        const int index = player->index;
        isOfPotion = IsChoosingOfPotion();
        list = (isOfPotion ? dreamRewards->holderRewardDic : rewardChoice->holderRewardDic)[index];
        const CardRewardConfigRow* row =
            isOfPotion ? dreamRewards->localCardRewardRow : rewardChoice->localCardRewardRow;
        titleText->text =
            row ? row->Translate(row->Name_TxLocalize) : Utils::GetTranslationSafely("选择奖励");
        if (row && !row->SoundPath.empty()) AudioClipManager::PlayEffectSound(row->SoundPath);
        introduceText->text = Utils::GetTranslationSafely("SelectRewardTips");
        introduceText->SetActive(!isOfPotion);
        isSent = false;
        activeItemIndex = -1;
        ShowTaken();
        countObj->SetActive(!isOfPotion && rewardChoice->endTime > 0);

        const bool canReset = isOfPotion && SceneName::IsIDB();
        ResetBtn->SetActive(canReset);
        ResetTimes->SetActive(canReset);
        ResetTimes->text = std::to_string(dreamRewards->randomCardRewardTimesDic[index]);

        pack = std::make_unique<PlayerPack>();
        ShowPackages();
        cardItem.Fill(list, [this](CardItem& item, const SelectRewardItemData& reward, int i) {
            item.ShowReward(reward);
            item.Reset();
            item.itemBtn->SetClick([this, i] { OnClick(i); });
            ShowCombos(item, reward);
        });
        RefreshWeaponItems();
    }

    // --- Where it goes

    bool Offers(int type) const {
        return std::ranges::any_of(list, [=](auto& reward) { return reward.type == type; });
    }

    void ShowPackages() {
        using Slots = std::vector<std::string>;
        weaponPackage.Fill(Offers(WeaponType) ? pack->weapons : Slots(),
                           [this](PackageItem& item, const std::string& weapon, int i) {
                               item.Show(WeaponType, weapon);
                               item.btn->SetClick([this, i] { SelectWeaponPackage(i); });
                           });
        skillHolderPackage.Fill(Offers(SkillType) ? Slots{pack->skillHolder} : Slots(),
                                [](PackageItem& item, const std::string& skill, int) {
                                    item.Show(SkillType, skill);
                                    item.SetHighLight(true);
                                });
        weaponIndex = pack->freeWeapon;
        if (weaponPackage.Count() > weaponIndex) weaponPackage[weaponIndex].SetHighLight(true);
    }

    void SelectWeaponPackage(int index) {
        if (isSent) return;
        weaponPackage[weaponIndex].SetHighLight(false);
        weaponIndex = index;
        weaponPackage[weaponIndex].SetHighLight(true);
        RefreshWeaponItems();
    }

    void RefreshWeaponItems() {
        const std::string& replaced = pack->weapons.empty() ? "" : pack->weapons.at(weaponIndex);
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].RefreshWeaponItem(WeaponOf(replaced));
    }

    // --- What it goes with

    void ShowCombos(CardItem& item, const SelectRewardItemData& reward) {
        const auto* card = reward.type == CardType && reward.canSeeType == 0
                               ? CardConfig::Instance->TryGet(reward.config)
                               : nullptr;
        std::vector<const CardComboConfigRow*> combos;
        if (card) {
            const CardConfigRow* owner = ConfigHelper::IsExtraCard(card->ID);
            combos = ConfigHelper::GetCardComboRowList(owner ? owner->ID : card->ID);
        }
        auto suitability = [&](auto* combo) { return CardTipsPanel::Suitability(*combo, card, pack->cards); };
        std::ranges::stable_sort(combos, std::greater(), suitability);
        item.combo.Fill(combos, [&](CardItem::Combo& icon, const CardComboConfigRow* combo, int) {
            icon.Icon->SetSprite(combo->IconSpritePath);
            suitability(combo) >= CardTipsPanel::Complete ? Utils::SetUINormal(*icon.Root())
                                                          : Utils::SetUIGrey(*icon.Root());
            icon.SetClick([this, &icon, combo, card] {
                CardTipsNotification::ShowCombo(*icon.Icon, *combo, card, pack->cards, TipsPosition::Up,
                                                TipsAlign::Left);
            });
        });
    }

    // --- The choice

    void OnClick(int index) {
        if (isSent) return;
        if (activeItemIndex != index) return Preview(index);
        isSent = true;
        constexpr int SkillHolderIndex = 0;  // there is one
        InputManager::Send(isOfPotion ? OtherMessageKeyValue::SelectBottleRandomCard
                                      : OtherMessageKeyValue::SelectRewardCard,
                           Text("{0}_{1}_{2}", index, weaponIndex, SkillHolderIndex));
    }

    void Preview(int index) {
        if (activeItemIndex < 0)
            EventDispatcher::Instance().Dispatcher(
                EventName::BeginnerGuideEvent::OnRewardNotificationClickFirst);
        activeItemIndex = index;
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].SetPreview(i == index);
    }

    void Reset() {
        if (isSent || !isOfPotion) return;
        if (dreamRewards->randomCardRewardTimesDic[Player()->index] < 1)
            return UIPanelManager::ShowToast(Utils::GetTranslationSafely("可用重置次数不足"));
        isSent = true;  // until the new ones are there
        InputManager::Send(OtherMessageKeyValue::ResetCardReward, "");
    }

    // Somebody has taken one: of these, or of a potion's, which are none of the others' business.
    void OnPlayerSelectReward(PropertyHolder* player, int index) {
        if (isOfPotion || !rewardChoice->Taken(player->index)) return;
        ShowTaken();
        if (!player->isLocalPlayer() || index >= cardItem.Count()) return;
        isSent = true;
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].SetTaken(i == index);
        list[index].canSeeType = 0;
        cardItem[index].ShowReward(list[index]);
        ShowCombos(cardItem[index], list[index]);
        RefreshWeaponItems();
    }

    void ShowTaken() {
        std::vector<Taken> taken;
        for (auto& [index, choice] : rewardChoice->holderSelectCardRewardDic) {
            const PropertyHolder* player = PropertyManager::Instance()->GetHolder(index);
            const SelectRewardItemData* reward = rewardChoice->Taken(index);
            if (!isOfPotion && player && reward && !reward->config.starts_with("Resources_AtlantisMap"))
                taken.push_back({player, reward});
        }
        playerSelectItem.Fill(taken, [](PlayerSelectItem& item, const Taken& one, int) {
            HeadIconUtil::SetHeadIcon(*item.headIconImage, one.player->propertyConfig());
            item.playerIndexImage->SetSprite(Text("CommonUI/PlayerIconSmall_{0}", one.player->index - 1));
            UIUtils::SetGameUIItem(one.reward->type, one.reward->config,
                                   {.itemImage = item.itemImage.Get(), .nameText = item.nameText.Get()});
            if (one.reward->type == static_cast<int>(ItemType::Gold))
                item.nameText->text = UIUtils::GetGoldNameNum(*GoldConfig::Instance->Get(one.reward->config));
        });
    }

    bool isOfPotion = false;
    bool isSent = false;
    RewardList list;
    std::unique_ptr<PlayerPack> pack;
    int weaponIndex = 0;
};
const PanelClass<CardRewardNotification> registered;

}  // namespace

}  // namespace vobrk
