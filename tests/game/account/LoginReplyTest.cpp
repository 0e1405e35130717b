#include "game/config/tables/Materials.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/Weapons.h"
#include "game/core/EventName.h"
#include "game/protocol/messages/LoginMessages.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::Pair;

namespace {

class LoginReplyTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        LoadRows<WeaponConfig>({{{"WeaponName", "Sword"}}});
        LoadRows<ForgingConfig>({{{"ID", "Potion"}}});
        LoadRows<AchievementConfig>({{{"ID", "10001"}, {"NeedNum", "3"}, {"OpenTreasureId", "7"}},
                                     {{"ID", "20003"}, {"NeedNum", "1"}, {"OpenTreasureId", "7"}},
                                     {{"ID", "30005"}, {"NeedNum", "1"}}});
        LoadRows<NewHunterConfig>({{{"ID", "1"}, {"UnlockItemConfig", "1"}},
                                   {{"ID", "2"}, {"UnlockItemConfig", "2;4"}},
                                   {{"ID", "3"}, {"UnlockItemConfig", "5"}}});
        reply.rtCode = 2001;
        reply.uid = "u1";
        reply.nickname = "林";
        reply.version = "1.0.3";
    }
    static S2C_AchievementData Achievement(int id, int finishNum, bool isOpen, bool isWorn) {
        S2C_AchievementData achievement;
        achievement.achievementId = id;
        achievement.finishNum = finishNum;
        achievement.isOpenTreasure = isOpen;
        achievement.isWear = isWorn;
        return achievement;
    }
    S2C_Login reply;
};

TEST_F(LoginReplyTest, FillsTheAccountAndTellsThePanels) {
    reply.diamond = 100;
    reply.moneyData.diamond = 120;
    reply.moneyData.crystal = 5;
    reply.hunterLevel = 2;
    reply.unlockItem = {9};
    reply.potionSerialize = {"Potion", "Gone"};
    reply.achievementData = {Achievement(10001, 2, false, false), Achievement(20003, 1, false, true),
                             Achievement(30005, 1, false, false), Achievement(99999, 1, false, false)};
    for (auto [start, id] : {std::pair(5, 3), {9, 2}, {9, 1}}) {
        S2C_MailData mail;
        mail.start = start;
        mail.mailId = id;
        reply.mail.push_back(mail);
    }
    for (int index : {0, 3, 12, 3}) {
        S2C_ShortcutUseData preset;
        preset.index = index;
        preset.roleName = std::to_string(reply.shortcutUseDataArray.size());
        reply.shortcutUseDataArray.push_back(preset);
    }
    std::vector<std::string> events;
    auto changeOf = [](int type) { return Text("{0}_{1}", EventName::UserDataEvent::OnMoneyChange, type); };
    const std::string login(EventName::UserDataEvent::OnS2CLogin);
    for (const std::string& event : {changeOf(0), changeOf(1), changeOf(4), login}) {
        Hear(event, Listener<>([&events, event] { events.push_back(event); }));
    }

    Receive(reply);
    EXPECT_THAT(events, ElementsAre(changeOf(0), changeOf(0), changeOf(4), login));
    EXPECT_EQ(user->diamond, 120);
    EXPECT_EQ(user->Nickname, "林");
    EXPECT_EQ(user->playerHeadFrame, "12000");
    EXPECT_THAT(user->version, ElementsAre(1, 0, 3));
    EXPECT_THAT(user->passSpecialGameTypeTime, ElementsAre(0, 0));
    EXPECT_THAT(user->forgingBottlePickUpList, ElementsAre("Potion"));
    EXPECT_THAT(user->unlockItemSet, ElementsAre(UnlockItem(1), UnlockItem(2), UnlockItem(4), UnlockItem(9)));
    EXPECT_THAT(user->achievementDataRedImageList, ElementsAre(0, 1, 0));
    EXPECT_THAT(user->achievementDataFinishDic, ElementsAre(Pair(2, 1), Pair(3, 1)));
    EXPECT_EQ(user->curWearAchievementRow->ID, 20003);
    EXPECT_EQ(user->mailDataList[0].mailId, 1);
    EXPECT_EQ(user->mailDataList[2].mailId, 3);
    EXPECT_EQ(user->shortcutUseDataArrays[3]->roleName, "1");
    EXPECT_FALSE(user->shortcutUseDataArrays[1]);
    EXPECT_EQ(user->newCardPackageData.GetCurWearingPage(), 0);

    reply.version = "one";
    Receive(reply);
    EXPECT_THAT(user->version, ElementsAre(1, 0, 3));
}

TEST_F(LoginReplyTest, NothingIsLeftOfTheLastAccount) {
    reply.monthcard.day = 3;
    Receive(reply);
    user->playerReturnData.isPlayerReturn = true;
    user->taskboxstate = std::vector<int>{1};
    const int most = user->strengthDataManager.MaxStrength();
    reply.monthcard.day = 0;
    Receive(reply);
    EXPECT_TRUE(user->playerReturnData.isPlayerReturn);
    reply.uid = "u2";
    Receive(reply);
    EXPECT_FALSE(user->playerReturnData.isPlayerReturn);
    EXPECT_TRUE(user->taskboxstate.empty());
    EXPECT_LT(user->strengthDataManager.MaxStrength(), most);
}

TEST_F(LoginReplyTest, ARefusalWipesNothing) {
    reply.moneyData.diamond = 120;
    Receive(reply);
    S2C_Login refusal;
    refusal.rtCode = 4013;
    Receive(refusal);
    EXPECT_EQ(user->diamond, 120);
    EXPECT_EQ(user->Nickname, "林");
}

TEST_F(LoginReplyTest, WeaponsThatThisClientDoesNotKnowBecomeTheCharactersOwn) {
    for (auto [sent, taken] : std::vector<std::pair<std::string, std::string>>{
             {"", "1^"},
             {"1^", "1^"},
             {"1^$", "1^$"},
             {"Axe^", "1^"},
             {"Sword^s1", "Sword^s1"},
             {"Sword^$1^%Sword^s2", "Sword^$1^%Sword^s2"},
             {"Axe^s2$1^%Axe^s2", "1^s2$1^%1^s2"},
             {"1^$1^%Gun^", "1^$1^"},
             {"1^$Gun^%1^", "1^$1^"},
             {"1^$Gun^", "1^$1^"},
             {"Axe^$Axes^%Sword^|Gun^", "1^$Sword^|Gun^"},
         }) {
        reply.weaponSerialize = sent;
        Receive(reply);
        EXPECT_EQ(user->weaponSerialize, taken) << sent;
    }
}

}  // namespace
