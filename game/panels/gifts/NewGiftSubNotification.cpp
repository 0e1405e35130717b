/*
 * Shows the packs that belong to single hunter levels, one level at a time. OnShow builds the
 * level buttons and picks the last one. `tab` is the index of the chosen level, and ShowPacks
 * looks it up in two parallel lists of pack ids from the settings. A purchase or a reconnect
 * redraws the packs but leaves the buttons alone.
 */
#include "game/panels/gifts/NewGiftSubNotification.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/config/FirstRanks.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/gifts/AccountPacks.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

const PanelClass<NewGiftSubNotification> registered;

const BaseSettingConfigRow& Levels() { return *BaseSettingConfig::Instance->Get("LobbyLevelGiftID"); }

}  // namespace

void NewGiftSubNotification::Awake() {
    BaseUIPanel::Awake();
    tabs.onSelect = [this](int newTab) {
        tab = newTab;
        ShowPacks();
    };
    OnReply<S2C_PaymentSuccessful>([this](const S2C_PaymentSuccessful&) { ShowPacks(); });
}

// The highest level that the player has reached is shown first.
void NewGiftSubNotification::OnShow() {
    BaseUIPanel::OnShow();
    // A hunter exactly at FirstRanks::packs gets 1, and two levels higher gets 3. The length of
    // Value3 is the upper limit.
    const int reached = UserDataManager::Instance()->hunterLevel - FirstRanks::packs + 1;
    std::vector<int> levels(std::clamp<size_t>(reached, 0, Levels().Value3.size()));
    std::vector<Widget*> buttons;
    levelTab.Fill(levels, [&](Tab& one, int, int place) {
        one.nameText->text = Utils::FormatTerm("猎魔等级{0}", place + FirstRanks::packs);
        buttons.push_back(one.Root()->GetComponent<Widget>());
    });
    tabs.SetButtons(buttons);
    tab = static_cast<int>(levels.size()) - 1;
    ShowPacks();
}

void NewGiftSubNotification::ShowPacks() {
    tabs.ShowSelected(tab);
    std::vector<S2C_GiftPackData> packs;
    for (auto* ids : {&Levels().Value3, &Levels().Value4}) {
        // The two lists may differ in length, and `tab` is -1 when there are no level buttons.
        if (tab < 0 || tab >= std::ssize(*ids)) continue;
        if (const auto* one = AccountPacks::Find((*ids)[static_cast<size_t>(tab)])) packs.push_back(*one);
    }
    noneText->SetActive(packs.empty());
    pack.Fill(packs, [](GiftPack& card, const S2C_GiftPackData& data, int) {
        card.Show(data, UserDataManager::Instance()->giftPacksToldAt);
    });
}

}  // namespace vobrk
