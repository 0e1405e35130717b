#include "game/panels/gifts/BenefitSubPanel.h"

#include <algorithm>
#include <charconv>
#include "engine/base/Kinds.h"

#include "engine/world/SerializeData.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/ISDK.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Prices.h"
#include "game/config/FirstRanks.h"
#include "game/config/GiftSlots.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Settings.h"
#include "game/core/AudioClipManager.h"
#include "game/core/EventName.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIPositions.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<BenefitSubPanel> registered;

using Utils::GetTranslationSafely;
using Event = EventName::GameEvent;

constexpr int columnCount = 6, crystals = static_cast<int>(MoneyType::Crystal);
constexpr int mostLoads = 5;  // of videos, while the panel lives
constexpr int firstPack = 1000000;

bool IsChain(int column) { return column == 2 || column == 5; }

std::vector<std::string> SubTabsOf(int column) {
    const char* setting = column == 1   ? "LimitedGiftPackColumnName"
                          : column == 2 ? "ChainGiftPackColumnName"
                          : column == 5 ? "RelicsGiftPackColumnName"
                                        : "";
    std::vector<std::string> names;
    if (const auto* row = BaseSettingConfig::Instance->TryGet(setting))
        for (auto& name : row->Value2) names.push_back(row->Translate(name));
    return names;
}

// Some packs are only sold after the player has reached a certain hunter level.
bool IsForLevel(int pack) {
    const auto& levels = *BaseSettingConfig::Instance->Get("LobbyLevelGiftID");
    const int reached = User().hunterLevel - FirstRanks::packs;
    for (auto* packs : {&levels.Value3, &levels.Value4}) {
        const auto place = std::ranges::find(*packs, pack) - packs->begin();
        if (place < std::ssize(*packs)) return place <= reached;
    }
    return true;
}

}  // namespace

void BenefitSubPanel::Awake() {
    BaseSubPanel::Awake();
    std::vector<int> places(columnCount);
    std::vector<Widget*> buttons;
    columnTab.Fill(places, [&](Tab& one, int, int place) {
        one.nameText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("NewGiftPackColumnName", place);
        one.iconImg->SetSprite(Text("NewGiftPackNotification/giftNewUI_tapIcon_{0}", place + 1));
        buttons.push_back(one.Root()->GetComponent<Widget>());
    });
    columns.SetButtons(buttons);
    columns.onSelect = [this](int place) { OpenTab(place, 0); };

    OnReply<S2C_RefreshGiftPack>([this](const S2C_RefreshGiftPack& reply) {
        if (reply.rtCode != ApiMessage::Success) return UIPanelManager::ShowToast(reply.dgMessage);
        ShowPacks();
    });
    OnReply<S2C_PaymentSuccessful>([this](const S2C_PaymentSuccessful&) { ShowPacks(); });
    AddListener(EventName::UserDataEvent::OnRecommendGift, On(this, &BenefitSubPanel::ShowPacks));
    AddListener(Event::OnWatchSucces, On(this, &BenefitSubPanel::OnWatched));
    AddListener(Event::OnLoadADFail, Listener<>([this] { LoadVideo(); }));
    AddListener(Event::OnPlayADFial, Listener<>([this] {
                    if (std::exchange(video, {})) ResumeMusic();
                }));
}

void BenefitSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    if (loads == 0) LoadVideo();
    OpenTab(column, tab);
}

void BenefitSubPanel::OpenTab(int newColumn, int third) {
    column = std::clamp(newColumn, 0, columnCount - 1);
    columns.ShowSelected(column);
    const auto* row = third >= firstPack ? GiftpackConfig::Instance->TryGet(third) : nullptr;
    tab = row ? row->GiftPackUIType : third;
    ShowSubTabs();
    ShowPacks();
    if (!row) return;
    const auto packs = PacksOf(column);
    const auto place = std::ranges::find(packs, third, &S2C_GiftPackData::gifpackID) - packs.begin();
    if (place < std::ssize(packs)) Utils::ScrollToItem(*scrollRect, static_cast<int>(place), 0.4f);
}

// A single tab isn't shown.
void BenefitSubPanel::ShowSubTabs() {
    std::vector<std::string> names = SubTabsOf(column);
    tab = std::clamp(tab, 0, std::max(0, static_cast<int>(names.size()) - 1));
    if (names.size() < 2) names.clear();
    std::vector<Widget*> buttons;
    subTab.Fill(names, [&](Tab& one, const std::string& name, int) {
        one.nameText->text = name;
        buttons.push_back(one.Root()->GetComponent<Widget>());
    });
    tabs.SetButtons(buttons);
    tabs.onSelect = [this](int place) { OpenTab(column, place); };
    tabs.ShowSelected(tab);
}

std::vector<S2C_GiftPackData> BenefitSubPanel::PacksOf(int ofColumn) const {
    auto packs = User().giftPackArray;
    std::erase_if(packs, [&](const S2C_GiftPackData& one) {
        return one.ColumnType != ofColumn + 1 || one.GiftPackUIType != tab || !IsForLevel(one.gifpackID) ||
               (AccountPacks::IsOnOffer(one.gifpackID) && AccountPacks::EndOfOffer(one.gifpackID) == 0);
    });
    SortForShop(packs);
    return packs;
}

void BenefitSubPanel::ShowPacks() {
    const bool isCrystals = column == crystals;
    scrollRect->SetActive(!isCrystals);
    isCrystals ? crystalPage->Show() : crystalPage->Hide();
    const auto packs = PacksOf(column);
    noneText->SetActive(!isCrystals && packs.empty());
    pack.Fill(packs, [this](GiftItem& card, const S2C_GiftPackData& data, int place) {
        ShowPack(card, data, place == 0);
    });
}

void BenefitSubPanel::ShowPack(GiftItem& card, const S2C_GiftPackData& data, bool isFirst) {
    card.Show(data, User().giftPacksToldAt);
    if (const int64_t end = AccountPacks::EndOfOffer(data.gifpackID); end > 0) {
        card.timeObj->SetActive(true);
        card.timeText->SetEnd(end, [this] { ShowPacks(); });
    }
    card.buyBtn->onPaid = [this](const S2C_PaymentSuccessful& paid) {
        LogManager::LogByMaterialType(paid.typeArray, paid.numArray, {8, 8, -1, -1});
        ShowPacks();
    };
    card.lineImage->SetActive(IsChain(column) && !isFirst);
    card.lockImage->SetActive(AccountPacks::IsLocked(data.gifpackID));
    card.lockImage->SetClick([] { Toast("BenefitToast"); });
    ShowSlot(card, data);
}

void BenefitSubPanel::ShowSlot(GiftItem& card, const S2C_GiftPackData& data) {
    using namespace GiftSlots;
    const S2C_GiftRefreshView* slot = AccountPacks::SlotOf(data.gifpackID);
    if (slot && slot->giftpackIndex == std::to_string(dailyGift) && data.lavebuyNum == 0) {
        Label& words = *card.buyBtn->costNumText;
        words.text = GetTranslationSafely("GiftPackTip004");
        words.sizeDelta.x = words.PreferredWidth();
    }
    const bool isOpen = slot && slot->refreshNum > 0 && data.lavebuyNum > 0;
    const bool canRefresh = isOpen && slot->refreshType >= firstCurrency;
    card.refreshBtn->SetActive(canRefresh);
    card.refreshText->SetActive(canRefresh);
    card.videoBtn->SetActive(isOpen &&
                             (slot->refreshType == giftByVideo || slot->refreshType == changeByVideo));
    if (!isOpen) return;
    const std::string id = slot->giftpackIndex;
    card.videoBtn->SetClick([this, pack = data.gifpackID, id] { PlayVideo(pack, id); });
    const auto* row = GiftPackRefreshConfig::Instance->TryGet(id);
    if (!canRefresh || !row) return;
    card.refreshText->text = Utils::FormatTerm("GiftPackTip002", slot->refreshNum, row->RefreshType.size());
    card.refreshBtn->SetClick([this, id, type = slot->refreshType, price = slot->refreshExpendNum] {
        if (!UIUtils::ShowToastIfEnoughToBuy(type, price)) return;
        auto swap = [panel = Ref<BenefitSubPanel>(this), id, price] {
            if (!panel) return;
            LogManager::LogEventToServer(50002, {"0", "7", std::to_string(price)});
            panel->Refresh(id);
        };
        UIUtils::ShowToastToBuy(type, price, swap, Utils::GetTranslationSafely("换一份礼包"));
    });
}

void BenefitSubPanel::Refresh(const std::string& slot) {
    C2S_RefreshGiftPack request;
    std::from_chars(slot.data(), slot.data() + slot.size(), request.giftpackIndex);
    refresh.Ask<S2C_RefreshGiftPack>(request);
}

// --- Videos

void BenefitSubPanel::LoadVideo() {
    if (!SDKController::SDKManager || loads == mostLoads) return;
    loads++;
    SDKController::SDKManager->LoadAD();
}

void BenefitSubPanel::PlayVideo(int pack, const std::string& slot) {
    if (video) return;
    video = {pack, slot};
    if (User().monthCardInfo.day >= 1 || !SDKController::SDKManager) return OnWatched();
    AudioClipManager::PauseBGM();
    SDKController::SDKManager->OpenMoment();
}

// Without `video` it was watched in another panel.
void BenefitSubPanel::OnWatched() {
    const auto watched = std::exchange(video, {});
    if (!watched) return;
    if (User().monthCardInfo.day < 1) ResumeMusic();
    const S2C_GiftRefreshView* slot = AccountPacks::SlotOf(watched->pack);
    if (!slot) return;
    if (slot->refreshType == GiftSlots::changeByVideo) return Refresh(watched->slot);
    C2S_GetGiftPackForFree request;
    request.giftpackID = watched->pack;
    request.freeType = 1;
    claim.Ask<S2C_OpenBox>(request);
}

void BenefitSubPanel::ResumeMusic() {
    const std::string music = SceneSerializeData::Value(SerializeDataKey::SceneBGMKey);
    if (!music.empty()) AudioClipManager::PlayBGM(music, true);
}

}  // namespace vobrk
