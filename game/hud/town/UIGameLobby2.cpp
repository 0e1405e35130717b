#include "game/hud/town/UIGameLobby2.h"

#include <algorithm>

#include "engine/platform/Browser.h"
#include "game/account/Entry.h"
#include "game/account/UnlockedItems.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Profile.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/Texts.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/hud/PanelButton.h"
#include "game/online/QuillonNetwork.h"
#include "game/panels/lobby/Ways.h"
#include "game/panels/profile/card/OpenCheckCharacterView.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPositions.h"
#include "game/ui/UIUtils.h"
#include "game/words/Marks.h"

namespace vobrk {

namespace {

const PanelClass<UIGameLobby2> registered;

constexpr auto Payment = "PaymentPage";  // the game's own page for it, if there is one

}  // namespace

void UIGameLobby2::UpdateUnlockItem() {
    auto* piece = UIPanelManager::GetPanel<UIGameLobby2>();
    if (!piece) return;
    Opens(*piece->playerLevelBtn, "HuntingNotification", IsUnlocked(UnlockItem::NewHunter));
    piece->playerLevelBtn->AddClick([piece] { piece->finger->SetActive(false); });
}

void UIGameLobby2::SetTopBtnGroup() {
    auto* piece = UIPanelManager::GetPanel<UIGameLobby2>();
    if (!piece) return;
    const Widget& place = User().miniMapShowType != 0 ? *piece->openPos : *piece->closePos;
    piece->TopBtnGroup->anchoredPosition = place.anchoredPosition;
}

Widget* UIGameLobby2::GetMailButton() {
    auto* piece = UIPanelManager::GetPanel<UIGameLobby2>();
    return piece ? piece->mailBtn.Get() : nullptr;
}

float UIGameLobby2::WidthOfWays(float canvas) {
    auto* piece = UIPanelManager::GetPanel<UIGameLobby2>();
    float width = 0;
    if (!piece || !piece->LeftBtnGroup.Object()->IsActive()) return width;
    for (const Widget* part : piece->LeftBtnGroup.Object()->GetComponentsInChildren<Widget>()) {
        const Rect place = Utils::GetUIWorldRect(*part);
        width = std::max(width, place.x + place.width + canvas / 2);
    }
    return width;
}

void UIGameLobby2::Awake() {
    BaseUIPanel::Awake();
    Opens(*addDiamondBtn, "NewStoreNotification", true, "MagicShop");
    Opens(*addSummonStoneBtn, "NewStoreNotification", true, "MagicShop");
    Opens(*addCrystalBtn, "NewGiftPackNotification", true, 1, 4, 0);
    Opens(*mailBtn, "MailNotification", true);
    Opens(*settingBtn, "NewSettingNotification", true);
    gotoH5ActivityBtn->SetClick([] {
        const std::string url = BaseSettingConfig::Instance->Get(Payment)->Value2.at(0);
        OpenUrl(url, [url] { Toast("无法打开浏览器", url); });
    });

    using Event = EventName::GameEvent;
    AddListener(Event::OnHunterLevelUp, On(this, &UIGameLobby2::OnHunterLevelUp));
    AddListener(Event::OnChangeUIMode, Listener<bool>([this](bool isNew) { all->SetActive(!isNew); }));
    all->SetActive(!Utils::lobbyTypeShow());
    headImage->Owner()->AddComponent<OpenCheckCharacterView>();
    OnReply<S2C_ChangeName>([this](const S2C_ChangeName&) { ShowName(); });
    OnReply<S2C_ChangePlayerHead>([this](const S2C_ChangePlayerHead& reply) {
        if (reply.rtCode == ApiMessage::Success) GetHeadNFrame();
    });
    OnReply<S2C_ChangePlayerHeadFrame>([this](const S2C_ChangePlayerHeadFrame& reply) {
        if (reply.rtCode == ApiMessage::Success) GetHeadNFrame();
    });
}

void UIGameLobby2::OnShow() {
    BaseUIPanel::OnShow();
    headImage->GetComponent<OpenCheckCharacterView>()->sendMessage = QuillonNetwork::player().UserId;
    ShowName();
    GetHeadNFrame();
    OnHunterLevelUp();
    SetTopBtnGroup();
}

void UIGameLobby2::ShowName() {
    nickNameText->text =
        UserDataManager::SpecialAppearance_NickName("", WithoutMarks(QuillonNetwork::playerName()));
}

void UIGameLobby2::GetHeadNFrame() {
    if (const auto* head = PlayerHeadConfig::Instance->TryGet(User().playerHead))
        headImage->SetSprite(head->SpritePath);
    const auto* frame = PlayerHeadFrameConfig::Instance->TryGet(User().playerHeadFrame);
    headImageBg->SetActive(frame);
    if (frame) headImageBg->SetSprite(frame->SpritePath);
}

void UIGameLobby2::OnHunterLevelUp() {
    const auto& ranks = NewHunterConfig::Instance->rowList();
    const int level = std::clamp(User().hunterLevel, 1, static_cast<int>(ranks.size()));
    const NewHunterConfigRow& rank = ranks[static_cast<size_t>(level - 1)];
    playerLevelTxt->text = rank.Translate(rank.Name_TxLocalize);
    if (!rank.IconBgSprite.empty()) playerLevelImage->SetSprite(rank.IconBgSprite[0]);
    finger->SetActive(User().hunterLevel >= 2 && User().hunterLevel <= 5);
    UpdateUnlockItem();
    UpdateUnlockIcon();
    UpdateSeasonIcon();
    SetActivity();
}

// --- Buttons to what has no place in the town

void UIGameLobby2::UpdateUnlockIcon() {
    const int level = User().hunterLevel;
    LeftBtnGroup->SetActive(level > 1);
    Opens(*giftPackBtn, "NewGiftPackNotification", IsUnlocked(UnlockItem::GiftpackElite), 1, 0, 0);
    Opens(*exchangeCodeBtn, "ExchangeNotification", Utils::IsSwitchedOn("ExchangeButtonOpen"));
    Opens(*storeBtn, "NewStoreNotification", IsUnlocked(UnlockItem::Shop), "BaseCardShop");
    Opens(*taskBtn, "HuntingActivityNotification", IsUnlocked(UnlockItem::EveryDayMission), 6, 0);
    Opens(*shortCutBtn, "NewShortcutApplicationNotification", level > 13);
    Opens(*seasonAdventureBtn, "SeasonAdventureNotification", level > 15, 0);
    gotoH5ActivityBtn->SetActive(level > 2 && BaseSettingConfig::Instance->ContainsKey(Payment));
}

void UIGameLobby2::UpdateSeasonIcon() {
    const int season = User().warTokenData.seasonIndex;
    const auto* icons = BaseSettingConfig::Instance->TryGet("WartokenIconPath");
    const bool isOpen = IsUnlocked(UnlockItem::HuntingTrial) && season >= 1;
    Opens(*warTokenBtn, "NewWarTokenNotification", isOpen);
    if (!isOpen || !icons || season > std::ssize(icons->Value2)) return;
    warTokenIcon->SetSprite(icons->Value2[static_cast<size_t>(season - 1)]);
    WarTokenNameText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("SeasonName", season - 1);
}

void UIGameLobby2::SetActivity() {
    const auto* row = LobbyWays::OpensNewestExchange(*activityBtn);
    if (!row) return;
    activityIcon->SetSprite(row->LobbyIconUISprite);
    activityText->text = row->Translate(row->ActivityName_TxLocalize);
}

}  // namespace vobrk
