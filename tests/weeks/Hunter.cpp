#include "tests/weeks/Hunter.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/protocol/messages/BookMessages.h"
#include "game/protocol/messages/OrderMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/RechargeMessages.h"
#include "game/protocol/messages/SeasonMessages.h"
#include "game/protocol/messages/SignMessages.h"
#include "service/AccountSnapshot.h"
#include "service/kit/Unlocked.h"

namespace vobrk {

Hunter::Hunter(Service& service, int64_t& now, int number, const Habits& habits)
    : service(service),
      now(now),
      habits(habits),
      player(service),
      runs(1000 * number),
      name(Text("hunter{0}", number)) {
    player.Begin(name);
}

bool Hunter::Can(UnlockItem item) { return IsUnlocked(service, player.uid, item); }

void Hunter::Compare(std::string_view what, const std::map<int, int>& before) {
    std::map<int, int> after = service.accounts.Balances(player.uid);
    for (auto [material, num] : before) after[material] -= num;
    for (auto [material, more] : after) {
        if (more == 0) continue;
        Flow& flow = goods[material];
        if (more > 0) {
            flow.gained[what] += more;
        } else {
            flow.spent -= more;
            flow.lastSpent = today;
        }
    }
}

void Hunter::Live(int date) {
    today = date;
    Watch("login", [&] {
        player.link.Close();
        player.link.Open("");
        player.Login({{"loginType", "-1"}, {"uid", player.uid}, {"did", name}});
    });
    const int count = habits.runs ? habits.runs : date == 1 ? 3 : 2 - date % 2;
    for (int i = 0; i < count; i++) {
        Run();
        Take();
        Spend();
    }
    growth.push_back(Grown());
    int gained = 0;
    for (auto& [what, num] : goods[4].gained) gained += num;
    crystals.push_back(gained);
}

void Hunter::Run() {
    constexpr UnlockItem opens[] = {UnlockItem::ChapterII, UnlockItem::ChapterIII, UnlockItem::ChapterIV};
    int chapter = 0;
    while (chapter < 3 && Can(opens[chapter]) && chapters[chapter].won > 0) chapter++;
    C2S_Count run = runs.Play(chapter, today == 1 && won == 0, habits.careful, Snapshot(service, player.uid));
    run.roomNickNameArray = {name};
    BegunRuns::Note(service, run.roomId, runs.Begun(chapter, player.uid, now));
    service.profiles.Change(player.uid, [](S2C_Login& profile) {  // they went along
        profile.weaponSerialize = "1^";
        profile.potionSerialize.clear();
    });
    now += 8 * 60'000;
    won += run.gameResult;
    chapters[chapter].played++;
    chapters[chapter].won += run.gameResult;
    chapters[chapter].lostAtOnce += !run.gameResult && run.level == 1;
    if (run.gameResult && firstWon == 0) firstWon = today;
    Ask(run);
}

void Hunter::Take() {
    const S2C_Login account = Snapshot(service, player.uid);
    for (const S2C_MailData& mail : account.mail) {
        C2S_OpenMailTreasure open;
        open.mailId = mail.mailId;
        if (mail.status != 2) Ask(open);
    }
    TakeTasks(account);
    TakeGifts(account);
}

void Hunter::TakeTasks(const S2C_Login& account) {
    for (const S2C_DailyTaskData& task : account.dailyTaskData) {
        C2S_ReceiveDailyTask receive;
        receive.taskId = task.taskId;
        if (Can(UnlockItem::EveryDayMission) && task.isFinish && !task.isReceive) Ask(receive);
    }
    const S2C_SeasonAdventureTask& season = account.seasonAdventureData.taskData;
    auto take = [&](int list, auto& tasks) {
        for (const S2C_DailyTaskData& task : tasks) {
            C2S_GetTaskRewardByType receive;
            receive.type = list;
            receive.taskIdArray = {task.taskId};
            if (task.num > 0 && !task.isReceive) Ask(receive);
        }
    };
    take(1, account.weeklyActivityData.weeklyTaskData);
    take(2, account.magicBoxManualData.manualTask);
    take(4, season.dailyTaskData);
    take(4, season.weeklyTaskData);
    take(4, season.challengeTaskData);
    for (const S2C_DailyTaskData& task : account.fireBookInfo.newYearTaskData) {
        C2S_FireBookGetReward reward;
        reward.getType = 1;
        reward.taskId = task.taskId;
        if (task.isFinish && !task.isReceive) Ask(reward);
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
    for (const S2C_AchievementData& one : account.achievementData) {
        C2S_OpenAchievementTreasure open;
        open.achievementId = one.achievementId;
        if (Can(UnlockItem::Achievement) && one.finishTime > 0 && !one.isOpenTreasure) Ask(open);
    }
}

void Hunter::TakeGifts(const S2C_Login& account) {
    Ask(C2S_DailySign());
    Ask(C2S_TwentyEightDaysSign());
    Ask(C2S_AnniversarySign());
    Ask(C2S_SeasonPrivilegeReward());
    Ask(C2S_MonthCardGain());
    Ask(C2S_FirstRechargeGetCumulativeReward());
    Ask(C2S_WeeklyActivityGetExpReward());
    Ask(C2S_RelicsDrawScoreRewardGet());
    for (const S2C_GiftRefreshView& slot : account.giftpackRefreshArray) {
        C2S_GetGiftPackForFree free;
        free.giftpackID = slot.giftpack.gifpackID;
        for (int i = 0; i < slot.refreshNum; i++) Ask(free);
    }
    for (int kind : {1, 2}) {
        C2S_GetAbyssBox open;
        open.rewardType = kind;
        for (int i = 0; i < 3; i++) Ask(open);
    }
    C2S_WartokenGain token;
    token.seasonIndex = account.wartoken.seasonIndex;
    token.gainAll = 1;
    Ask(token);
    for (const S2C_SeasonBattlePass& pass : account.seasonAdventureData.battlePassData) {
        C2S_SeasonBattlePassGain levels;
        levels.curBattlePassId = pass.curStageBattlePassId;
        Ask(levels);
        C2S_SeasonBattlePassGainOverflow more;
        more.curBattlePassId = pass.curStageBattlePassId;
        Ask(more);
    }
    const S2C_MagicBoxManualView& manual = account.magicBoxManualData;
    for (int level = 0; level < manual.manualLevel && Can(UnlockItem::MagicBoxManual); level++) {
        for (int isSpecial : {0, 1}) {
            const BaseProtocol::Ints& taken = isSpecial ? manual.manualSpecialItem : manual.manualItem;
            C2S_MagicBoxManualGain gain;
            gain.itemIndex = {level};
            gain.isSpecial = {isSpecial};
            if (level < std::ssize(taken) && !taken[level] && isSpecial <= manual.manualBuyType) Ask(gain);
        }
    }
    for (int tier = 0; tier < account.firstRechargeInfoData.curHasBuy; tier++) {
        C2S_FirstRechargeGetReward reward;
        reward.boxId = 3111 + 3 * tier;  // any of the tier's
        Ask(reward);
    }
}

Hunter::Growth Hunter::Grown() {
    const S2C_Login account = Profile();
    int heroes = 0, stars = 0, cards = 0, levels = 0, relics = 0, looks = 0;
    for (const S2C_RoleData& role : account.roleData) {
        heroes += role.roleLevel >= 0;
        stars += std::max<int>(role.roleLevel, 0);
        looks += static_cast<int>(role.skinArray.size());
    }
    for (const NewCardData& card : account.newCardDataArray) cards++, levels += card.level;
    for (const S2C_RelicsData& relic : account.relicData) relics += 1 + relic.level + relic.star;
    for (const BaseProtocol::Strings* owned :
         {&account.outEffectArray, &account.shipEffectArray, &account.trailEffectArray,
          &account.headInfo.playerHeadArray, &account.headInfo.playerHeadFrameArray,
          &account.headInfo.playerEmojiArray, &account.headInfo.playerTitleArray})
        looks += static_cast<int>(owned->size());
    return {account.hunterLevel, cards, levels, heroes, stars, looks, relics};
}

}  // namespace vobrk
