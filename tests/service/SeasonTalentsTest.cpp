// A season's talents: each page has a point for each level that the player has reached in the season, and
// talents count only in its runs.
#include <gmock/gmock.h>

#include "engine/platform/SaveFiles.h"
#include "game/config/GameType.h"
#include "game/config/MoneyType.h"
#include "game/lockstep/Wire.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SeasonTeamMessages.h"
#include "game/protocol/records/MySeasonData.h"
#include "game/run/RoomFields.h"
#include "game/run/RoomState.h"
#include "game/run/loadouts/Loadout.h"
#include "service/AccountSnapshot.h"
#include "service/answers/Season.h"
#include "service/kit/Ladder.h"
#include "tests/Ids.h"
#include "tests/service/OwnService.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int wasReset = 4086;

struct SeasonTalentsTest : OwnService {
    std::optional<Player> player;
    SeasonTalentsTest() : OwnService(monday) {
        player.emplace(*service);
        player->Begin("aaa");
    }
    void Rise(int levels) {
        service->Step([&] {
            const Season season = Season::Need(*service, player->uid);
            Ladder::Gain(*service, player->uid, season.Name("level"), levels * season.row->Exp);
        });
    }
    template <class Reply, class Request>
    Reply Ask(Request request, int page) {
        request.talentPage = page;
        player->Tell(request);
        return player->Told<Reply>();
    }
    S2C_SeasonTalentPage LevelUp(int talent, bool toTheTop = false, int page = 0) {
        C2S_SeasonUpGradeTalent request;
        request.talentID = talent;
        request.upGradeType = toTheTop;
        return Ask<S2C_SeasonTalentPage>(request, page);
    }
    MySeasonData SeasonIn(int gameType) {
        const Hashtable own = LoadoutOf(Snapshot(*service, player->uid), "BloodMage", gameType, 1).table;
        const std::string key = RoomProperties::KeyOf(&RoomState::seasonDataDic) + "1";
        return *RoomValue<std::shared_ptr<const MySeasonData>>::Read(*own.Find<Bytes>(key));
    }
    std::vector<std::pair<int, int>> Brought(int gameType) {
        std::vector<std::pair<int, int>> talents;
        for (auto& talent : SeasonIn(gameType).mySeasonTalentDataArray)
            talents.emplace_back(talent.talentId, talent.level);
        return talents;
    }
};

TEST_F(SeasonTalentsTest, AreLearnedWithAPointForEachLevelOfTheSeason) {
    EXPECT_EQ(LevelUp(1).rtCode, 4021);
    Rise(8);
    EXPECT_EQ(LevelUp(5).rtCode, 4025) << "another talent has to come first";
    EXPECT_EQ(LevelUp(1, true).talentNum, 5);
    EXPECT_EQ(LevelUp(1).rtCode, 4022);
    EXPECT_EQ(LevelUp(5).talentNum, 3);
    EXPECT_EQ(LevelUp(5, true).rtCode, 4021) << "two more levels take four points";
    EXPECT_EQ(LevelUp(9).talentNum, 0);
    for (int nothing : {0, -1, 13, 1 << 30}) EXPECT_EQ(LevelUp(nothing).rtCode, 4001);

    EXPECT_THAT(Brought(GameType::SeasonAdventure),
                ElementsAre(std::pair(1, 3), std::pair(5, 1), std::pair(9, 1)));
    EXPECT_THAT(Brought(GameType::Tower), ElementsAre());

    const auto reset = Ask<S2C_SeasonTalentPage>(C2S_SeasonResetTalentPage(), 0);
    EXPECT_EQ(reset.rtCode, wasReset);
    EXPECT_EQ(reset.talentNum, 8);
    EXPECT_THAT(Brought(GameType::SeasonAdventure), ElementsAre());
}

TEST_F(SeasonTalentsTest, HaveASecondPageForCrystalsThatOutlivesTheSeason) {
    Rise(2);
    LevelUp(1);
    for (int page : {-1, 1, 2, 1000}) {
        EXPECT_NE(Ask<S2C_SeasonTalentPage>(C2S_SeasonTalentPage(), page).rtCode, ApiMessage::Success);
        EXPECT_NE(LevelUp(1, false, page).rtCode, ApiMessage::Success);
    }
    EXPECT_EQ(Ask<S2C_SeasonTalent>(C2S_SeasonUnLockTalentPage(), 1).rtCode, 4053);
    service->accounts.Credit(player->uid, crystal, 130);
    EXPECT_EQ(Ask<S2C_SeasonTalent>(C2S_SeasonUnLockTalentPage(), 0).rtCode, 4056);
    EXPECT_THAT(Ask<S2C_SeasonTalent>(C2S_SeasonUnLockTalentPage(), 1).talentPageStateArray,
                ElementsAre(1, 1));
    EXPECT_NE(Ask<S2C_SeasonTalent>(C2S_SeasonUnLockTalentPage(), 1).rtCode, ApiMessage::Success);
    EXPECT_EQ(service->accounts.Balance(player->uid, crystal), 70);

    EXPECT_EQ(Ask<S2C_SeasonTalentPage>(C2S_SeasonTalentPage(), 1).talentNum, 2) << "all points once more";
    LevelUp(2, false, 1);
    EXPECT_THAT(Brought(GameType::SeasonAdventure), ElementsAre(std::pair(2, 1)));

    C2S_SeasonReNameTalentPage rename;
    for (const char* name : {"", "a b", "<b>", "12345678901234567"}) {
        rename.talentPageName = name;
        EXPECT_NE(Ask<S2C_SeasonReNameTalentPage>(rename, 1).rtCode, ApiMessage::Success) << name;
    }
    rename.talentPageName = "1234567890123456";
    EXPECT_EQ(Ask<S2C_SeasonReNameTalentPage>(rename, 1).rtCode, ApiMessage::Success);

    now += int64_t{28} * 86'400'000;
    player->Tell(C2S_SeasonTalent());
    const auto next = player->Told<S2C_SeasonTalent>();
    EXPECT_THAT(next.talentPageNameArray, ElementsAre("", "1234567890123456"));
    EXPECT_EQ(next.talentNum, 0);
    EXPECT_THAT(Brought(GameType::SeasonAdventure), ElementsAre());
}

TEST_F(SeasonTalentsTest, ATeamIsKnownInAllModes) {
    service->profiles.Change(player->uid, [](S2C_Login& profile) { profile.hunterLevel = 16; });
    C2S_SeasonTeamCreate team;
    team.teamName = "冬狼";
    team.teamLogoBar = 1;
    team.teamIcon = 6;
    player->Tell(team);
    const int own = player->Told<S2C_SeasonTeamInfo>().teamID;
    EXPECT_GT(own, 0);
    for (int mode : {GameType::SeasonAdventure, GameType::LongMap, GameType::Tower})
        EXPECT_EQ(SeasonIn(mode).seasonTeamID, own) << mode;
}

}  // namespace
