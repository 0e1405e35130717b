#include "game/panels/returning/PlayerReturnNotification.h"

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/marks/RedDotManager.h"

namespace vobrk {

namespace {

const PanelClass<PlayerReturnNotification> registered;

std::vector<Pages::Page> PagesOfTable() {
    // In the order of the table's rows.
    static constexpr struct {
        const char* name;
        bool isOnce;
    } marks[] = {{"PlayerReturn_CheckIn", false},
                 {"PlayerReturn_BattlePass", false},
                 {"PlayerReturn_Task", false},
                 {"PlayerReturn_ActivityGuide", true},
                 {"PlayerReturn_GiftPack", true}};
    std::vector<Pages::Page> pages;
    for (auto& row : PlayerReturnPanelConfig::Instance->rowList()) {
        Pages::Page& page = pages.emplace_back();
        page.layout = row.PanelPrefabName;
        page.name = row.Name_TxLocalize;
        if (pages.size() > std::size(marks)) continue;
        page.mark = marks[pages.size() - 1].name;
        page.isMarkedOnce = marks[pages.size() - 1].isOnce;
    }
    return pages;
}

}  // namespace

void PlayerReturnNotification::HideMainView() {
    auto* panel = UIPanelManager::GetPanel<PlayerReturnNotification>();
    if (panel && panel->IsShow()) panel->OnCloseBtnClick();
}

void PlayerReturnNotification::Awake() {
    BaseUIPanel::Awake();
    closeBtn->SetClick([this] { OnCloseBtnClick(); });
    pages.Set(PagesOfTable());
    OnReply<S2C_PlayerReturn>([this](const S2C_PlayerReturn&) { ShowTimeLeft(); });
}

void PlayerReturnNotification::OnShow() {
    BaseUIPanel::OnShow();
    ShowTimeLeft();
    Send(C2S_PlayerReturn());
    if (std::exchange(wasOpened, true)) return pages.Open(0);
    constexpr double pause = 0.15;  // the first page takes a moment to create, so show the frame first
    After(pause, [this] {
        if (IsShow() && pages.Opened() < 0) pages.Open(0);
    });
}

void PlayerReturnNotification::OnCloseBtnClick() {
    pages.Open(0);
    RedDotManager::UpdateNode("PlayerReturn_Page");
    Hide();
}

void PlayerReturnNotification::ShowTimeLeft() {
    const UserDataManager& user = *UserDataManager::Instance();
    const int64_t end = user.playerReturnData.remainTime;
    if (user.activityTime.CurrentUnixTime() < end) return countDown->SetEnd(end, [this] { End(); });
    countDown->Stop();
    countDown->text = Utils::GetTranslationSafely("本期活动已结束");
}

// Rewards that weren't claimed come by letter.
void PlayerReturnNotification::End() {
    Toast("本期活动已结束");
    UIPanelManager::HidePanel("PlayerReturnBuyInformationPanel");
    Send(C2S_PlayerReturn());
    OnCloseBtnClick();
}

}  // namespace vobrk
