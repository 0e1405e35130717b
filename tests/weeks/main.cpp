// Plays four weeks of accounts on the service itself, by the requests that panels send, with runs that the
// program `runs` plays: what tools/four_weeks only reckons by the tables.
//     weeks [ACCOUNTS [FIRST]]      of several at once each begins with another first one
#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/config/Heroes.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Tasks.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/BoxMessages.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/MailMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "service/kit/Unlocked.h"
#include "tests/service/HasBegun.h"
#include "tests/service/Player.h"
#include "tests/weeks/PlayedRuns.h"

using namespace vobrk;

namespace {

constexpr int64_t day = 86'400'000;
constexpr int diamonds = 0, stones = 1, scrolls = 40, dust = 2302;

class Hunter {
public:
    Hunter(Service& service, int64_t& now, int number)
        : service(service), now(now), player(service), runs(1000 * number), name(Text("hunter {0}", number)) {
        player.Begin(name);
    }

    std::map<int, int> reached;  // rank to day
    int won = 0, played = 0;

    void Live(int date) {
        today = date;
        player.link.Close();
        player.link.Open("");
        player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", name}});
        Ask(C2S_DailySign());
        Ask(C2S_TwentyEightDaysSign());
        const int count = date == 1 ? 3 : 2 - date % 2;
        for (int i = 0; i < count; i++) {
            Run();
            Take();
            Spend();
        }
    }

    int Has(int material) { return service.accounts.Balance(player.uid, material); }
    S2C_Login Profile() { return service.profiles.Of(player.uid); }

private:
    template <class Request>
    void Ask(const Request& request) {
        player.Tell(request);
        player.heard.clear();
    }
    bool Can(UnlockItem item) { return IsUnlocked(service, player.uid, item); }

    // The newest chapter that is open, once the one before has been won.
    void Run() {
        PlayedRuns::Way way{today < 2 ? "LongMapFirst" : "LongMap", today < 4 ? "new" : "grown", "BloodMage"};
        if (won > 1 && Can(UnlockItem::ChapterII)) way.name = "LongMapDifficultyN2_0";
        if (won > 5 && Can(UnlockItem::ChapterIII)) way.name = "LongMapDifficultyN3_0";
        constexpr int careful = 60;
        C2S_Count run = runs.Play(way, careful);
        run.roomNickNameArray = {name};
        HasBegun(service, run, {player.uid});
        now += 8 * 60'000;
        played++;
        won += run.gameResult;
        Ask(run);
    }

    void Take() {
        const S2C_Login account = Snapshot(service, player.uid);
        for (const S2C_MailData& mail : account.mail) {
            C2S_OpenMailTreasure open;
            open.mailId = mail.mailId;
            if (mail.status != 2) Ask(open);
        }
        for (const S2C_DailyTaskData& task : account.dailyTaskData) {
            C2S_ReceiveDailyTask receive;
            receive.taskId = task.taskId;
            if (Can(UnlockItem::EveryDayMission) && task.isFinish && !task.isReceive) Ask(receive);
        }
        for (int box = 0; box < 5; box++) {
            C2S_OpenActiveBox open;
            open.taskType = 1;
            open.boxIndex = box;
            Ask(open);
            C2S_FireBookGetBox book;
            book.index = box;
            Ask(book);
        }
        for (const S2C_DailyTaskData& task : account.fireBookInfo.newYearTaskData) {
            C2S_FireBookGetReward reward;
            reward.getType = 1;
            reward.taskId = task.taskId;
            if (task.isFinish && !task.isReceive) Ask(reward);
        }
        for (const S2C_AchievementData& one : account.achievementData) {
            C2S_OpenAchievementTreasure open;
            open.achievementId = one.achievementId;
            if (Can(UnlockItem::Achievement) && one.finishTime > 0 && !one.isOpenTreasure) Ask(open);
        }
        for (int level = 0; level < 30 && Can(UnlockItem::MagicBoxManual); level++) {
            C2S_MagicBoxManualGain manual;
            manual.itemIndex = {level};
            manual.isSpecial = {0};
            Ask(manual);
        }
    }

    void Spend() {
        for (int rank = 0; rank != Profile().hunterLevel;) {
            rank = Profile().hunterLevel;
            if (Can(UnlockItem::CardBox)) Draw();
            if (Can(UnlockItem::Strength)) Strengthen();
            Ask(C2S_LevelUpHunter());
            if (Profile().hunterLevel > rank) reached[rank + 1] = today;
        }
    }
    void Draw() {
        auto draw = [&](int good, int price, int index) {
            C2S_RandomCardPool request;
            request.newCardPoolConfig = "Pool_Base";
            request.num = 10;
            request.costIndex = index;
            while (Has(good) >= price) {
                const int before = Has(good);
                Ask(request);
                if (Has(good) == before) return;
            }
        };
        draw(scrolls, 10, 2);
        draw(stones, 1080, 1);
        C2S_ChangeNewCardPage deck;
        const S2C_Login account = Snapshot(service, player.uid);
        if (!account.NewCardPageDataArray.empty())
            deck.newCardPackageConfig = account.NewCardPageDataArray[0].newCardPackageConfig;
        Ask(deck);
    }
    void Strengthen() {
        std::string next;
        int price = INT32_MAX;
        const S2C_Login profile = Profile();
        for (const S2C_RoleData& role : profile.roleData) {
            const int cost = PropertyConfig::Instance->Get(role.role)->UnlockNeedDiamond;
            if (role.roleLevel < 0 && cost < price) price = cost, next = role.role;
        }
        if (!next.empty() && Has(diamonds) >= price) {
            C2S_UnlockRole unlock;
            unlock.role = next;
            Ask(unlock);
        }
        for (const S2C_RoleData& role : profile.roleData) {
            if (role.roleLevel < 0 || role.roleLevel > 2) continue;
            C2S_Powerup star;
            star.role = role.role;
            star.power = role.roleLevel + 1;
            Ask(star);
        }
        for (int before = -1; before != Has(dust);) {
            before = Has(dust);
            C2S_LevelUpNewTalent talent;
            talent.role = "BloodMage";
            Ask(talent);
        }
    }

    Service& service;
    int64_t& now;
    Player player;
    PlayedRuns runs;
    std::string name;
    int today = 0;
};

int Median(std::vector<int> values) {
    std::ranges::sort(values);
    return values.at(values.size() / 2);
}

}  // namespace

int main(int count, char** arguments) try {
    Log::SetPrinted(Log::Level::Error);
    LoadContent();
    const int accounts = count > 1 ? BaseTypeTranslate::ToInt(arguments[1]) : 20;
    const int first = count > 2 ? BaseTypeTranslate::ToInt(arguments[2]) : 1;
    int64_t now = 1'800'000'000'000 / day * day + day / 2;
    Service service({.file = "", .now = [&] { return now; }});
    std::vector<std::unique_ptr<Hunter>> hunters;
    for (int i = first; i < first + accounts; i++)
        hunters.push_back(std::make_unique<Hunter>(service, now, i));
    auto median = [&](auto value) {
        std::vector<int> all;
        for (auto& hunter : hunters) all.push_back(value(*hunter));
        return Median(all);
    };
    std::puts("day: rank, heroes, stars, draws, bounties, diamonds, won runs");
    const int64_t begin = now;
    for (int date = 1; date <= 28; date++) {
        for (auto& hunter : hunters) {
            now = begin + (date - 1) * day;
            hunter->Live(date);
        }
        if (date > 3 && date % 7 != 0) continue;
        std::printf("%d: %d %d %d %d %d %d %d\n", date,
                    median([](Hunter& one) { return one.Profile().hunterLevel; }), median([](Hunter& one) {
                        return static_cast<int>(std::ranges::count_if(
                            one.Profile().roleData, [](auto& role) { return role.roleLevel >= 0; }));
                    }),
                    median([](Hunter& one) {
                        int sum = 0;
                        for (auto& role : one.Profile().roleData) sum += std::max<int>(role.roleLevel, 0);
                        return sum;
                    }),
                    median([](Hunter& one) { return int{one.Profile().totalRandomCardNum}; }),
                    median([](Hunter& one) { return int{one.Profile().totalDailyTaskFinishNum}; }),
                    median([](Hunter& one) { return one.Has(diamonds); }),
                    median([](Hunter& one) { return one.won; }));
        std::fflush(stdout);
    }
    std::puts("rank: day");
    for (auto& rank : NewHunterConfig::Instance->rowList()) {
        if (rank.ID > 1)
            std::printf("%d: %d\n", rank.ID, median([&](Hunter& one) {
                            return one.reached.contains(rank.ID) ? one.reached[rank.ID] : 29;
                        }));
    }
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 2;
}
