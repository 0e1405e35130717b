#include <gmock/gmock.h>

#include <algorithm>

#include "engine/base/Text.h"
#include "engine/platform/SaveFiles.h"
#include "game/config/TalentLevelData.h"
#include "game/config/tables/Difficulty.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Properties.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "tests/TestFolder.h"
#include "tests/game/config/TableRows.h"
#include "tests/service/HasBegun.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

// How accounts grow by complete exchanges of messages, and what the next login tells about it.
struct GrowthTest : testing::Test {
    TestFolder folder;
    RestoredTables tables;
    int64_t now = 1'700'000'000'000;
    std::optional<Service> service;
    std::optional<Player> player;
    GrowthTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        LoadRows<FactorConfig>({{{"ID", "1001"}, {"FragmentsNum", "10"}, {"Probability", "1"}}});
        Start();
        player->Begin("aaa");
    }
    void Start() {
        player.reset();
        service.emplace(ServiceSettings{.now = [this] { return now; }});
        player.emplace(*service);
    }
    void StartAgain() {
        const std::string uid = player->uid, ticket = player->ticket;
        Start();
        player->uid = uid;
        player->ticket = ticket;
        EXPECT_EQ(player->Login({{"loginType", "-1"}, {"uid", uid}, {"did", "aaa"}}), 2001);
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

TEST_F(GrowthTest, WhatTheTownHasAnnouncedIsNoNewsAnyMore) {
    service->profiles.Change(player->uid, [](S2C_Login& profile) { profile.newUnlockItem = {14, 16}; });
    C2S_ShowUnlockItem shown;
    shown.itemData = {14, 16};
    player->Tell(shown);
    EXPECT_TRUE(LoginAgain().newUnlockItem.empty());
}

// Everything goes wrong: answers are lost, the service restarts, runs are reported one by one or several at
// once.
TEST_F(GrowthTest, AllThatTenRunsShowArrivesOnce) {
    LoadRows<GoldConfig>({{{"ID", "Star"}, {"Type", "2"}, {"Money", "1"}},
                          {{"ID", "Fluorite"}, {"Type", "6"}, {"Money", "1"}}});
    LoadRows<GoldFallConfig>({{{"ID", "Leader"}, {"Gold", "Star;Fluorite"}, {"Num", "5;10"}}});
    LoadRows<MaterialFallConfig>({{{"ID", "Factor"}, {"MaterialConfig", "1003"}, {"Num", "1"}}});
    C2S_ResendCount unconfirmed;
    int exp = 0;
    for (int i = 1; i <= 10; i++) {
        C2S_Count run;
        run.roomId = Text("run {0}", i);
        run.gameType = 2;
        run.gameResult = i % 2;
        run.level = i;
        run.exp = 100 * i;
        run.certificateNum = 10;
        run.roomNickNameArray = {"aaa"};
        run.characterName = {i < 10 ? "BloodMage" : "Bowman"};
        run.passCountConfig =
            std::array{"LongMapN4_1-s", "LongMapN4_1-ss", "LongMapN4_1-sss"}[static_cast<size_t>(i % 3)];
        run.moneyData.diamond = run.moneyData.newYearMoney = run.moneyData.star = run.moneyData.crystal = i;
        MaterialData& factor = run.materialData.emplace_back();
        factor.id = 1003;
        factor.num = i;
        exp += run.exp;
        HasBegun(*service, run, {player->uid});
        unconfirmed.countArray.push_back(run);
        now += 8 * 60'000;
        if (i % 3 != 0) player->Tell(run);
        if (i % 2 == 0) StartAgain();
        player->Tell(unconfirmed);
        EXPECT_EQ(player->Told<S2C_CountConfirm>().countRoomNameArray.size(), unconfirmed.countArray.size());
        if (i % 4 == 0) unconfirmed.countArray.clear();
    }
    StartAgain();
    S2C_Login account = LoginAgain();
    const MoneyData& money = account.moneyData;
    for (int amount : {money.diamond, money.newYearMoney, money.star, money.crystal}) EXPECT_EQ(amount, 55);
    EXPECT_EQ(service->accounts.Balance(player->uid, 1003), 55);
    EXPECT_EQ(account.passedCountConfig.size(), 3u);
    EXPECT_EQ(account.certificateNum, 100);
    EXPECT_EQ(account.passGameTime, 5);
    EXPECT_EQ(account.processDataArray.at(0).level, 10);

    EXPECT_EQ(exp, 5500);
    TalentLevelData talents;
    talents.Set(0, 0);
    talents.AddExperience(4500);
    EXPECT_EQ(account.roleData[0].talentLevel, talents.level);
    EXPECT_EQ(account.roleData[0].talentExperience, talents.experience);
    EXPECT_GT(account.roleData[1].talentLevel, 0);
}

TEST_F(GrowthTest, AModeAndARevivalCostWhatTheirRowsSay) {
    LoadRows<ReviveConfig>({{{"ID", "2"}, {"Diamond", "10;20"}}});
    for (auto [id, num] : {std::pair(0, 100), {2101, 1}, {2102, 5}, {2106, 1}})
        service->accounts.Credit(player->uid, id, num);
    auto left = [&](int id) { return service->accounts.Balance(player->uid, id); };
    auto enter = [&](const char* mode, const char* id) {
        C2S_EnterAffixation request;
        request.affixationId = mode;
        request.id = id;
        for (int scene = 0; scene < 2; scene++) {
            EXPECT_EQ(Exchange<S2C_EnterAffixation>(request).rtCode, 2001);
            EXPECT_FALSE(player->Told<S2C_RefreshPlayerData>().type.empty());
        }
    };
    enter("SkyBattle", "run 1 ea");
    EXPECT_THAT((std::array{left(2101), left(2102)}), ElementsAre(0, 5));
    enter("SkyBattle", "run 2 ea");
    EXPECT_EQ(left(2102), 4);
    enter("SZBattle", "run 3 sa");
    enter("SZBattle", "run 4 sa");  // another player takes this one along
    EXPECT_EQ(left(2106), 0);

    C2S_Revive revive;
    revive.gameType = 2;
    revive.reviveTime = 1;
    revive.id = "revive";
    // The second time is as after a kill that made the game forget the first one: it is paid only once.
    for (int i = 0; i < 2; i++) {
        EXPECT_THAT(Exchange<S2C_CountConfirm>(revive).reviveId, ElementsAre("revive"));
        EXPECT_THAT(player->Told<S2C_RefreshPlayerData>().Num, ElementsAre(80));
    }
    C2S_ResendCount again;
    again.reviveArray = {revive};
    player->Tell(again);
    EXPECT_EQ(left(0), 80);
}

TEST_F(GrowthTest, ForgingTakesADrawingAndItsMaterials) {
    LoadRows<ForgingConfig>({{{"ID", "Sword"},
                              {"ForgingDrawingsID", "1002"},
                              {"MaterialType", "1001;0"},
                              {"MaterialNum", "3;10"},
                              {"MaterialTypeSpecial", "0"},
                              {"MaterialNumSpecial", "20"}}});
    for (auto [id, num] : {std::pair(0, 35), {1001, 5}}) service->accounts.Credit(player->uid, id, num);
    auto forge = [&](int type) {
        C2S_Forging request;
        request.ForgingItemId = "Sword";
        request.ForgingItemNum = 1;
        request.ForgingType = type;
        return int{Exchange<S2C_Forging>(request).rtCode};
    };
    EXPECT_EQ(forge(0), 4053);
    service->accounts.Credit(player->uid, 1002, 1);
    EXPECT_EQ(forge(0), 2001);
    EXPECT_EQ(forge(0), 4053);  // and takes no diamonds
    EXPECT_EQ(forge(1), 2001);
    EXPECT_EQ(forge(1), 4053);
    EXPECT_EQ(service->accounts.Balance(player->uid, 0), 5);
    EXPECT_EQ(service->accounts.Balance(player->uid, 1001), 2);
    EXPECT_EQ(service->accounts.Balance(player->uid, 1002), 1);
}

TEST_F(GrowthTest, WhatTheTownReportsComesBackWithTheNextLogin) {
    C2S_ChangeLobbyUISetting view;
    view.curType = 1;
    EXPECT_EQ(Exchange<S2C_ChangeLobbyUISetting>(view).type, 0);
    EXPECT_EQ(LoginAgain().lobbyUISettingType, 0);
}

TEST_F(GrowthTest, WhatIsForgedStaysWithThePlayer) {
    const Cells recipe{{"ForgingDrawingsID", "1002"}, {"MaterialType", "1001"}, {"MaterialNum", "1"}};
    Cells sword = recipe, axe = recipe, potion = recipe;
    sword.insert({{"ID", "Sword"}, {"WeaponType", "107"}});
    axe.insert({{"ID", "Axe"}, {"WeaponType", "105"}});
    potion.insert({{"ID", "Elixir"}, {"WeaponType", "200"}});
    LoadRows<ForgingConfig>({sword, axe, potion});
    for (int id : {1001, 1002}) service->accounts.Credit(player->uid, id, 20);
    auto forge = [&](const char* id) {
        C2S_Forging request;
        request.ForgingItemId = id;
        request.ForgingItemNum = 1;
        return int{Exchange<S2C_Forging>(request).rtCode};
    };
    auto carry = [&](const char* weapons) {
        C2S_PlayerWeaponSerialize carried;
        carried.weaponSerialize = weapons;
        player->Tell(carried);
        return std::string(LoginAgain().weaponSerialize);
    };
    EXPECT_EQ(carry("Sword^$1^"), "1^") << "nobody has forged it";
    EXPECT_EQ(forge("Sword"), 2001);
    EXPECT_EQ(LoginAgain().weaponSerialize, "Sword^$1^") << "the game was killed before it was picked up";
    EXPECT_EQ(forge("Axe"), 2001);
    EXPECT_EQ(LoginAgain().weaponSerialize, "Axe^$Sword^") << "in place of the hero's own";
    EXPECT_EQ(carry("Sword^skin$Axe^"), "Sword^skin$Axe^");
    for (const char* lie : {"Sword^$Sword^", "Rocket^", "Sword", "Sword^$Axe^$1^", "Sword^1^2", "Sword^|1",
                            "Sword^$1^", "Sword^$Axe^%Axe^"})
        EXPECT_EQ(carry(lie), "Sword^skin$Axe^") << lie;
    const int before = service->accounts.Balance(player->uid, 1001);
    EXPECT_NE(forge("Axe"), 2001) << "nobody carries three";
    EXPECT_EQ(service->accounts.Balance(player->uid, 1001), before);
    for (int i = 0; i < 5; i++) EXPECT_EQ(forge("Elixir"), 2001);
    const int left = service->accounts.Balance(player->uid, 1001);
    EXPECT_NE(forge("Elixir"), 2001) << "it couldn't be taken along";
    EXPECT_EQ(service->accounts.Balance(player->uid, 1001), left);
    C2S_PlayerPotionSerialize more;
    more.PotionSerialize = "Elixir";
    player->Tell(more);
    EXPECT_EQ(LoginAgain().potionSerialize.size(), 5u);

    C2S_Count run;
    run.roomId = "run";
    now += 8 * 60'000;
    player->Tell(run);  // that began before anything was forged
    EXPECT_EQ(LoginAgain().weaponSerialize, "Sword^skin$Axe^");
    EXPECT_EQ(LoginAgain().potionSerialize.size(), 5u);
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
    EXPECT_THAT(player->Told<S2C_RefreshPlayerData>().type, ElementsAre(1, 1001));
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
    EXPECT_EQ(account.astrolabeLevel, 6);
    EXPECT_EQ(LoginAgain().limitedInfoData.size(), 3u);
}

}  // namespace
