#include <gmock/gmock.h>

#include "game/config/GoodsType.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/AnniversaryMessages.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/Goods.h"
#include "service/kit/Tasks.h"
#include "tests/service/Player.h"

using namespace vobrk;

namespace {

constexpr int nameCard = 2301;

struct ProfileTest : testing::Test {
    ProfileTest() {
        LoadContent();
        ann.Begin("Ann");
        ben.Begin("Ben");
    }
    int Rename(Player& player, const std::string& name) {
        C2S_ChangeName request;
        request.uid = ann.uid;  // whoever asks
        request.nickname = name;
        player.Tell(request);
        return player.Told<S2C_ChangeName>().rtCode;
    }
    std::string NameOf(const Player& player) { return service.accounts.Find(player.uid)->nickname; }
    S2C_CheckCharacterInfo Look(Player& player, const std::string& uid) {
        C2S_CheckCharacterInfo request;
        request.uid = uid;
        player.Tell(request);
        return player.Told<S2C_CheckCharacterInfo>();
    }
    void Play(Player& player, const std::string& hero) {
        C2S_Count run;
        run.roomId = std::to_string(++runs);
        run.roomNickNameArray = std::vector<BaseProtocol::String>{"somebody", NameOf(player)};
        run.characterName = std::vector<BaseProtocol::String>{"Lilu", hero};
        player.Tell(run);
    }

    Service service{{.file = ""}};
    Player ann{service}, ben{service};
    int runs = 0;
};

TEST_F(ProfileTest, ANewNameCostsACardAndChangesOnlyOnesOwnAccount) {
    constexpr int done = ApiMessage::Success;
    EXPECT_EQ(Rename(ben, "Benjamin"), ApiMessage::NotEnough);
    service.accounts.Credit(ben.uid, nameCard, 2);
    for (auto [name, answer] :
         std::initializer_list<std::pair<const char*, int>>{{"Be", ApiMessage::WrongName},
                                                            {"<color=red>", ApiMessage::WrongName},
                                                            {"", ApiMessage::WrongName},
                                                            {"Ann", ApiMessage::NameIsTaken},
                                                            {"ANN", ApiMessage::NameIsTaken},
                                                            {"Ben", ApiMessage::NameIsTaken}})
        EXPECT_EQ(Rename(ben, name), answer) << name;
    EXPECT_EQ(service.accounts.Balance(ben.uid, nameCard), 2);
    EXPECT_EQ(Rename(ben, "Benjamin"), done);
    EXPECT_EQ(service.accounts.Balance(ben.uid, nameCard), 1);
    EXPECT_EQ(NameOf(ben), "Benjamin");
    EXPECT_EQ(NameOf(ann), "Ann");
    EXPECT_EQ(Rename(ben, "Ben"), done);  // it is free again
}

TEST_F(ProfileTest, OthersSeeAPlayersNameHeroAndRelics) {
    service.Step([&] {
        Goods::Give(service, ann.uid, static_cast<int>(GoodsType::Character), "Bowman", 1);
        for (const char* relic : {"Hunter_Tooth", "Hunter_Whetstone", "Hunter_Strap", "Hunter_Feather"})
            Goods::Give(service, ann.uid, static_cast<int>(GoodsType::Relic), relic, 1);
    });
    Play(ann, "Bowman");
    Play(ann, "Old");  // not hers
    const S2C_CheckCharacterInfo card = Look(ben, ann.uid);
    EXPECT_EQ(card.rtCode, ApiMessage::Success);
    EXPECT_EQ(card.roomNickName, "Ann");
    EXPECT_EQ(card.characterName, "Bowman");
    EXPECT_EQ(card.characterRelicsSetID, "Hunter");
    EXPECT_EQ(card.characterRelicsSetStar, 0);
    EXPECT_EQ(card.characterRelicsSetNum, 1);
    ann.Join("den", JoinMode::CreateIfNotExists);
    ann.Bring("BloodMage");
    EXPECT_EQ(Look(ben, ann.uid).characterName, "BloodMage");
    EXPECT_EQ(Look(ann, ben.uid).characterRelicsSetStar, -1);
    EXPECT_EQ(Look(ben, "nobody").rtCode, 4007);
    EXPECT_EQ(Look(ben, "").rtCode, 4007);
}

TEST_F(ProfileTest, MemoirsBeginWithTheFirstRunAndCompareWithOthers) {
    const auto memoirs = [&](const Player& player) { return Snapshot(service, player.uid).memoirsInfoData; };
    EXPECT_EQ(memoirs(ann).day, 0);
    Play(ann, "BloodMage");
    Play(ann, "BloodMage");
    Play(ben, "BloodMage");
    const S2C_MemoirsInfoData told = memoirs(ann);
    EXPECT_EQ(told.day, 1);
    EXPECT_EQ(told.characterID, "BloodMage$2");
    ASSERT_EQ(told.honorIDArray.size(), told.honorPecentageArray.size());
    EXPECT_EQ(told.honorPecentageArray[0], 100);
    EXPECT_EQ(memoirs(ben).honorPecentageArray[0], 0);
    EXPECT_EQ(told.honorPecentageArray[1], 0);  // they have the same cards
    EXPECT_EQ(told.unlockAchieveNum, 0);
    constexpr int leaders = 10005;
    service.Step([&] { Tasks::Count(service, ann.uid, Tasks::achievements, leaders, 200); });
    EXPECT_EQ(memoirs(ann).unlockAchieveNum, 1);
}

// Players from the time before there were lessons don't have to take them.
TEST_F(ProfileTest, NewPlayersLearnTheGameOnce) {
    auto knows = [&](const Player& player) {
        const S2C_Login account = Snapshot(service, player.uid);
        return std::pair<bool, bool>(account.isFinishGuide, account.isProloguesuccess);
    };
    service.teachesBeginners = true;
    Player cat(service);
    cat.Begin("Cat");
    EXPECT_EQ(knows(cat), std::pair(false, false));
    cat.Tell(C2S_FinishGuide());
    EXPECT_EQ(knows(cat), std::pair(true, false));
    cat.Tell(C2S_PrologueSuccess());
    EXPECT_EQ(knows(cat), std::pair(true, true));
    const auto stars = [&] { return Snapshot(service, cat.uid).moneyData.star; };
    EXPECT_EQ(stars(), 0);
    C2S_PrologueSuccess found;
    found.num = 1000;
    for (int i = 0; i < 3; i++) cat.Tell(found);
    EXPECT_EQ(stars(), 1);
    EXPECT_EQ(knows(ann), std::pair(true, true));
}

}  // namespace
