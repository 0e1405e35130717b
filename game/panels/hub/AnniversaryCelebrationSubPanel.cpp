#include <algorithm>
#include <optional>

#include "engine/base/Kinds.h"
#include "engine/ui/Slider.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Modes.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/RankMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// Shows what all players have reached together in the summer's drama, and has the button that leads there. No
// tab opens this page while the drama can't be played.
class AnniversaryCelebrationSubPanel : public BaseSubPanel {
public:
    EL(Slider, progress);
    EL(Label, total);
    EL(Label, remainingTimesText);
    EL(Button, GoToBtn);
    EL(Button, rankBtn);
    EL(Button, ruleBtn);

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        GoToBtn->AddClick([] { Enter(); });
        ruleBtn->AddClick([] { UIPanelManager::ShowPanel("NewAnniversaryNotification"); });
        rankBtn->AddClick([this] {
            if (ranking) UIPanelManager::ShowPanel("DreamDramaSummerRankNotification", *ranking);
        });
        OnReply<S2C_RankDreamDramaSummer>([this](const S2C_RankDreamDramaSummer& reply) {
            if (reply.rtCode != ApiMessage::Success) return;
            ranking = reply;
            UpdateProgress(reply.progress);
        });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        Send(C2S_RankDreamDramaSummer());
        UpdateProgress(0);
        ShowEntries();
    }

private:
    static int FreeEntries() { return UserDataManager::Instance()->GotoDreamDramaNum(); }
    static int Tickets(const AffixationConfigRow& row) {
        return row.PayType.empty() ? 0 : Utils::GetMoneyNum(row.PayType[0]);
    }

    // The bar isn't linear: it fills at different speeds in three parts.
    void UpdateProgress(int reached) {
        const auto points = static_cast<float>(reached);
        progress->SetValue(std::min(1.0f, reached <= 200000   ? points / 1000000
                                          : reached <= 650000 ? (points - 200000) / 750000 + 0.2f
                                                              : (points - 650000) / 805000 + 0.8f));
        total->text = std::to_string(reached);
    }
    void ShowEntries() {
        const AffixationConfigRow& row = *AffixationConfig::Instance->Get("DreamDrama");
        const int tickets = Tickets(row), entries = FreeEntries();
        remainingTimesText->text =
            row.FreeEnterNum == -1 ? ""
            : tickets > 0 && entries < 1
                ? Utils::FormatTerm("剩余门票：{0}", tickets)
                : Utils::FormatTerm("今日剩余次数：{0}/{1}", entries, row.FreeEnterNum);
    }

    static void Enter() {
        constexpr int dreamDrama = 4;
        const AffixationConfigRow& row = *AffixationConfig::Instance->Get("DreamDrama");
        if (row.FreeEnterNum == -1 || (Tickets(row) <= 0 && FreeEntries() <= 0))
            return Toast("今日进入次数已达到上限");
        TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(dreamDrama, 0, "DreamDrama");
        UIPanelManager::HidePanel("HuntingActivityNotification");
    }

    std::optional<S2C_RankDreamDramaSummer> ranking;
};

// Explains the celebration.
class NewAnniversaryNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
};

static const Kinds<Component>::Of<AnniversaryCelebrationSubPanel> registered;
static const PanelClass<NewAnniversaryNotification> popup;

}  // namespace vobrk
