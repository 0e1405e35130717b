#include <gmock/gmock.h>

#include <algorithm>

#include "engine/platform/SaveFiles.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/tables/Difficulty.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "service/AccountSnapshot.h"
#include "tests/TestFolder.h"
#include "tests/game/config/TableRows.h"
#include "tests/service/Player.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// What accounts become by whole exchanges, and what the next login tells of it.
struct GrowthTest : testing::Test {
    TestFolder folder;
    int64_t now = 1'700'000'000'000;
    std::optional<Service> service;
    std::optional<Player> player;
    GrowthTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        LoadRows<FactorConfig>({{{"ID", "1001"}, {"FragmentsNum", "10"}, {"Probability", "1"}}});
        service.emplace(ServiceSettings{.now = [this] { return now; }});
        player.emplace(*service);
        player->Begin("aaa");
    }
    ~GrowthTest() override {
        AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
        ConfigManager::InitConfig(tables, FactorConfig::Name);
    }
    S2C_Login LoginAgain() {
        player->link.Close();
        player->link.Open("");
        EXPECT_EQ(player->Login({{"loginType", "-1"}, {"uid", player->uid}, {"did", "aaa"}}), 2001);
        return Snapshot(*service, player->uid);
    }
    template <class Reply, class Request>
    Reply Exchange(const Request& request) {
        player->Tell(request);
        return player->Told<Reply>();
    }
};

TEST_F(GrowthTest, RunsBringRanksHeroesAndNewsOnce) {
    C2S_Count run;
    run.roomId = "run";
    run.gameType = 2;
    run.gameResult = 1;
    run.level = 11;
    run.exp = 500;
    player->Tell(run);
    player->Tell(run);
    S2C_Login account = LoginAgain();
    EXPECT_EQ(account.hunterLevel, 2);
    EXPECT_EQ(account.roleData[1].roleLevel, 0);   // Bowman
    EXPECT_EQ(account.roleData[3].roleLevel, -1);  // Old comes with the next rank
    EXPECT_THAT(account.passSpecialGameTypeTime, ElementsAre(1, 0));
    EXPECT_EQ(account.processDataArray.at(0).level, 11);
    const BaseProtocol::Ints news = account.newUnlockItem;
    EXPECT_FALSE(news.empty());

    C2S_ShowUnlockItem shown;
    shown.itemData = news;
    player->Tell(shown);
    EXPECT_TRUE(LoginAgain().newUnlockItem.empty());
}

TEST_F(GrowthTest, WhatTheTownReportsComesBackWithTheNextLogin) {
    C2S_ChangeLobbyUISetting view;
    view.curType = 1;
    EXPECT_EQ(Exchange<S2C_ChangeLobbyUISetting>(view).type, 0);
    C2S_PlayerWeaponSerialize weapons;
    weapons.weaponSerialize = "1^$Pistol^";
    player->Tell(weapons);
    S2C_Login account = LoginAgain();
    EXPECT_EQ(account.lobbyUISettingType, 0);
    EXPECT_EQ(account.weaponSerialize, "1^$Pistol^");
}

TEST_F(GrowthTest, FactorsBecomeFragmentsThatFillTheAstrolabe) {
    C2S_SplitFactor split;
    split.factorID = 1001;
    split.factorNum = 50;
    EXPECT_EQ(Exchange<S2C_SplitFactor>(split).rtCode, 4053);
    service->accounts.Credit(player->uid, 1001, 12);
    EXPECT_EQ(Exchange<S2C_SplitFactor>(split).FactorFragmentNum, 120);  // no more than there are

    C2S_PrimeAstrolabe prime;
    prime.primeFragmentnum = 1000;
    EXPECT_EQ(Exchange<S2C_PrimeAstrolabe>(prime).rtCode, 2001);
    auto state = Exchange<S2C_AstrolabeData>(C2S_AstrolabeData());
    EXPECT_EQ(state.astrolabeLevel, 1);
    EXPECT_EQ(state.primeFragmentnum, 0);
    EXPECT_EQ(state.FactorFragmentNum, 20);

    C2S_OpenBox open;
    open.boxID = 100001;
    EXPECT_EQ(Exchange<S2C_OpenBox>(open).rtCode, 4043);
    service->profiles.Change(player->uid, [](S2C_Login& profile) { profile.astrolabeLevel = 6; });
    service->accounts.Credit(player->uid, 100, 5000);
    Exchange<S2C_PrimeAstrolabe>(prime);
    EXPECT_EQ(Exchange<S2C_OpenBox>(open).typeArray.size(), 2u);
    EXPECT_EQ(Exchange<S2C_OpenBox>(open).rtCode, 4043);
}

TEST_F(GrowthTest, OneEggADayIsFree) {
    C2S_FactorData smash;
    EXPECT_EQ(Exchange<S2C_Smashegg>(C2S_Smashegg()).price, 0);
    EXPECT_EQ(Exchange<S2C_FactorData>(smash).factorID, 1001);
    service->accounts.Credit(player->uid, 1, 100);
    EXPECT_EQ(Exchange<S2C_FactorData>(smash).rtCode, 4001);  // broken already
    smash.smashIndex = 3;
    EXPECT_EQ(Exchange<S2C_FactorData>(smash).rtCode, 2001);
    smash.smashIndex = 4;
    EXPECT_EQ(Exchange<S2C_FactorData>(smash).rtCode, 4053);
    auto board = Exchange<S2C_Smashegg>(C2S_Smashegg());
    EXPECT_THAT(board.smashIndexArray, ElementsAre(0, 3));
    EXPECT_EQ(board.Timeleft, 86400);
    EXPECT_EQ(service->accounts.Balance(player->uid, 1), 40);
    EXPECT_EQ(service->accounts.Balance(player->uid, 1001), 2);
}

TEST_F(GrowthTest, EverythingCanBeOpen) {
    service->isEverythingOpen = true;
    S2C_Login account = LoginAgain();
    EXPECT_TRUE(std::ranges::all_of(account.roleData, [](auto& role) { return role.roleLevel >= 0; }));
    EXPECT_EQ(account.unlockItem.size(), 46u);
    EXPECT_EQ(account.moneyData.diamond, 1000);
}

}  // namespace
