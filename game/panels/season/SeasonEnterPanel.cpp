#include "engine/base/Kinds.h"
#include "game/account/Entry.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/account/money/Money.h"
#include "game/config/GameType.h"
#include "game/config/tables/Modes.h"
#include "game/core/TextUtils.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

namespace {

constexpr const char* mode = "SeasonAdventure";

// The button that starts the season's run, and what players can win there in these weeks.
class SeasonEnterPanel : public BaseSubPanel {
    EL(Button, enterBtn);
    EL(Label, ticketNumText);
    RewardRow reward{*this, "reward"};

    void Awake() override {
        BaseSubPanel::Awake();
        enterBtn->SetClick([] {
            if (Utils::CheckCanEnterGame(GameType::SeasonAdventure, mode, false))
                TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(GameType::SeasonAdventure, 0, mode);
        });
        OnReply<S2C_Login>([this](const S2C_Login&) { UpdateView(); });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        UpdateView();
    }
    void UpdateView() {
        const auto& row = *AffixationConfig::Instance->Get(mode);
        const int free = UserDataManager::Instance()->GoToSeasonAdventureNum();
        ticketNumText->text = free < 1
                                  ? Utils::FormatTerm("剩余挑战门票", Utils::GetMoneyNum(row.PayType.at(0)))
                                  : Utils::FormatTerm("今日免费次数", free, row.FreeEnterNum);
        reward.Show(SeasonSystemUtils::TreasureRewards());
    }
};

const Kinds<Component>::Of<SeasonEnterPanel> registered;

}  // namespace

}  // namespace vobrk
