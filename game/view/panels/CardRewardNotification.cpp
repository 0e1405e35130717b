#include "game/battle/control/InputManager.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Drops.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/DreamRewards.h"
#include "game/ui/HearOnlyLater.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/view/characters/PlayerFace.h"
#include "game/view/panels/CardItem.h"
#include "game/view/panels/GameItems.h"
#include "game/view/panels/PlayerPack.h"
#include "game/view/panels/SecondsLeft.h"

namespace vobrk {

namespace {

constexpr int WeaponType = static_cast<int>(ItemType::Weapon),
              SkillType = static_cast<int>(ItemType::SkillHolder);

// A slot for a new weapon or skill.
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

// Lets the player choose a reward: first for each potion, then what to take along to the next level. The
// first tap selects a reward, and the second one takes it.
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

    int activeItemIndex = -1;  // the selected reward; -1: none

    void Show() override {
        if (!SceneName::IsIDB()) {
            for (const char* covered :
                 {"NewCharacterInfoNotification", "NewBackPackNotification", "NewCardActivationNotification"})
                UIPanelManager::HidePanel(covered);
        }
        BaseUIPanel::Show();
        HearOnlyLater(*this);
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
        const auto& ends = isOfPotion ? dreamRewards->endTimes : rewardChoice->endTimes;
        const auto end = Player() ? ends.find(Player()->index) : ends.end();
        countObj->SetActive(end != ends.end());
        if (end != ends.end()) timeText->text = Text("{0} s", SecondsLeft(end->second));
    }

private:
    static const PropertyHolder* Player() { return PropertyManager::LocalPlayer(); }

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

        const bool canReset = isOfPotion && SceneName::IsIDB();
        ResetBtn->SetActive(canReset);
        ResetTimes->SetActive(canReset);
        ResetTimes->text = std::to_string(dreamRewards->randomCardRewardTimesDic[index]);

        pack = std::make_unique<PlayerPack>();
        ShowPackages();
        cardItem.Fill(list, [this](CardItem& item, const SelectRewardItemData& reward, int i) {
            item.ShowReward(reward, pack->cards);
            item.Reset();
            item.itemBtn->SetClick([this, i] { OnClick(i); });
        });
        RefreshWeaponItems();
        if (!isOfPotion && rewardChoice->Taken(index))
            ShowOwn(rewardChoice->holderSelectCardRewardDic[index]);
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
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].RefreshWeaponItem(replaced);
    }

    // --- The choice

    void OnClick(int index) {
        if (isSent) return;
        if (activeItemIndex != index) return Preview(index);
        isSent = true;
        constexpr int SkillHolderIndex = 0;  // there is only one
        InputManager::Send(isOfPotion ? OtherMessageKeyValue::SelectBottleRandomCard
                                      : OtherMessageKeyValue::SelectRewardCard,
                           Text("{0}_{1}_{2}", index, weaponIndex, SkillHolderIndex));
    }

    void Preview(int index) {
        if (activeItemIndex < 0) Raise(EventName::BeginnerGuideEvent::OnRewardNotificationClickFirst);
        activeItemIndex = index;
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].SetPreview(i == index);
    }

    void Reset() {
        if (isSent || !isOfPotion) return;
        if (dreamRewards->randomCardRewardTimesDic[Player()->index] < 1) return Toast("可用重置次数不足");
        isSent = true;  // until the new rewards are there
        InputManager::Send(OtherMessageKeyValue::ResetCardReward, "");
    }

    // Somebody has taken a reward. Rewards of potions are reported here, too, but don't concern the other
    // players.
    void OnPlayerSelectReward(PropertyHolder* player, int index) {
        if (isOfPotion || !rewardChoice->Taken(player->index)) return;
        ShowTaken();
        if (player->isLocalPlayer()) ShowOwn(index);
    }

    void ShowOwn(int index) {
        if (index >= cardItem.Count()) return;
        isSent = true;
        for (int i = 0; i < cardItem.Count(); i++) cardItem[i].SetTaken(i == index);
        list[index].canSeeType = 0;
        cardItem[index].ShowReward(list[index], pack->cards);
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
            ShowPlayerFace(*item.headIconImage, *one.player);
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
