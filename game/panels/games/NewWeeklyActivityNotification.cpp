#include <algorithm>

#include "engine/base/Kinds.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/WeeklyGames.h"
#include "game/core/TextUtils.h"
#include "game/panels/hub/HubView.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/Pages.h"
#include "game/protocol/messages/WeeklyActivityMessages.h"

namespace vobrk {

// The hub's page for the week. It has a small game, packs, and tasks, which bring points for boxes and the
// game's currency.
class NewWeeklyActivityNotification : public HubView {
public:
    EL(Countdown, timeTxt);
    Pages pages{*this, "tab", "pages"};

    void ShowActivity(int) override {
        ShowGame();
        pages.Open(Game);
        ShowBalances();
    }

protected:
    void Awake() override {
        HubView::Awake();
        OnReply<S2C_OpenWeeklyActivityView>([this](const S2C_OpenWeeklyActivityView&) { ShowGame(); });
    }
    void OnShow() override {
        HubView::OnShow();
        Send(C2S_OpenWeeklyActivityView());
    }
    void Update() override {
        if (pages.Opened() != shownPage) ShowBalances();
    }

private:
    enum Page { Game, Tasks, Shop };

    static const S2C_OpenWeeklyActivityView& Data() {
        return UserDataManager::Instance()->weeklyActivityData;
    }

    // Another week has another game. The old game's page is closed then, which shows the prizes it still held
    // back.
    void ShowGame() {
        if (Data().endTime > 0) {
            timeTxt->SetEnd(Data().endTime, [] { Send(C2S_OpenWeeklyActivityView()); });
        } else {
            timeTxt->Stop();
            timeTxt->text = Utils::GetTranslationSafely("本期活动已结束");
        }
        if (Data().weeklyActivityID == shownGame) return;
        static constexpr const char* games[] = {
            "", "^^ActivityGoldMiner.prefab", "^^ActivityLuckyTurntable.prefab",
            "^^ActivityLuckyTurntable_Pan.prefab", "^^ActivityLightUpPicture.prefab"};
        shownGame = Data().weeklyActivityID;
        const int game = shownGame > 0 && shownGame < std::ssize(games) ? shownGame : 0;
        auto isRunning = [game] { return game != 0; };
        pages.Set({{games[game], "寻宝", "", isRunning},
                   {"^^WeeklyTasksView.prefab", "任务", "WeeklyActivity_Task", isRunning},
                   {"^^WeeklyShopView.prefab", "商店", "WeeklyActivity_GiftPack", isRunning}});
        pages.Open(Game);
        ShowBalances();
    }

    void ShowBalances() {
        constexpr int vouchers = static_cast<int>(MoneyType::Vouchers);
        shownPage = pages.Opened();
        const auto* row = WeeklyActivityConfig::Instance->TryGet(Data().weeklyActivityID);
        std::vector<int> money = row ? row->ActivityMaterial : std::vector<int>();
        std::erase(money, vouchers);
        if (row && shownPage == Shop) money.push_back(vouchers);
        ShowMoney(money);
    }

    int shownGame = -2, shownPage = -1;  // -2: none yet
};

static const Kinds<Component>::Of<NewWeeklyActivityNotification> registered;

}  // namespace vobrk
