// How a player raises heroes in the town and feels it in the next run.
#include "engine/view/Screen.h"
#include "game/account/TaskWays.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/config/GameType.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Properties.h"
#include "game/panels/heroes/NewCharacterNotification.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

struct HeroesTest : PlayedGame {
    void SetUp() override {
        PlayedGame::SetUp();
        ASSERT_TRUE(EntersTown()) << Ui::Dump();
        hand.Wait(1);
    }
    void Have(int material, int amount) {
        const std::string uid = QuillonNetwork::player().UserId;
        service->accounts.Credit(uid, material, amount);
        service->SendAccount(*service->FindSession(uid), 2001);
        hand.Wait(0.2);
    }
    static NewCharacterNotification& Screen() {
        return *UIPanelManager::GetPanel<NewCharacterNotification>();
    }
    void Agree() {
        hand.Wait(0.4);
        Press("confirmBtn");
        hand.Wait(0.6);
    }
};

TEST_F(HeroesTest, AreBoughtRaisedAndTaughtAndFightSo) {
    UIUtils::OpenHero("Bowman");
    hand.Wait(0.6);
    hand.Look("hero-locked");
    Have(static_cast<int>(MoneyType::Diamond), 3000);
    Have(static_cast<int>(MoneyType::Star), 100);
    Have(2302, 100);
    Press("unlockBtn");
    Agree();
    EXPECT_EQ(User().GetRoleLevel("Bowman"), 0);

    for (int level = 1; level <= 2; level++) {
        Press("starLevelUpBtn");
        Agree();
        EXPECT_EQ(User().GetRoleLevel("Bowman"), level);
    }
    hand.Look("hero-raised");
    const int health = User().GetRole("Bowman")->GetPropertyRowWithStrengthen().Strength;
    auto& attributes = Screen().characterObj->growth->attribute;
    Press(*attributes[0].addBtn);
    hand.Wait(0.2);
    EXPECT_EQ(attributes[0].numText->text, std::to_string(health + 1));
    Press(*attributes[2].addBtn);
    hand.Wait(0.2);
    EXPECT_FALSE(attributes[2].addBtn.Object()->IsActive()) << "no points are left";

    Press("talentPage");
    hand.Wait(0.5);
    TalentSubPanel& talents = *Screen().talentObj;
    for (int i = 0; i < 2; i++) {
        Press("uptalentpageBtn");
        hand.Wait(0.3);
    }
    EXPECT_EQ(talents.talentleveltext->text, "2/2");
    Press(*talents.talentBtn[0].Root()->GetComponent<Widget>());
    Press("addBtn");
    hand.Wait(0.2);
    hand.Look("talents-spent");
    EXPECT_TRUE(User().GetRole("Bowman")->myTalentPageDataList.empty()) << "nothing is learned yet";
    Press(*talents.pageBtn[0].WearBtn);
    hand.Wait(0.2);
    Press("upgradeBtn");
    hand.Wait(0.2);
    hand.Look("talents-learned");
    EXPECT_EQ(User().GetRole("Bowman")->myTalentPageDataList.at(0)->GetLevel(101), 2);

    Press("TapBtn1");
    hand.Wait(0.5);
    Press("useCharacterBtn");
    EXPECT_TRUE(Comes([] { return std::string(User().userChooseHero) == "Bowman"; }, 5));
    Press("closeBtn");
    hand.Wait(1);

    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(GameType::LongMap, 0, "");
    ASSERT_TRUE(Comes([] { return SceneName::IsRoomScene() && !SceneLoader::IsLoading(); }));
    hand.Wait(1);
    Press("startBtn");
    hand.Wait(1);
    Press("enterBtn");
    ASSERT_TRUE(Comes([] {
        return !SceneName::IsRoomScene() && !SceneLoader::IsLoading() &&
               PropertyManager::Instance()->localPlayer;
    })) << Ui::Dump();
    hand.Wait(2);
    const PropertyHolder& hero = *PropertyManager::Instance()->localPlayer;
    EXPECT_EQ(hero.health->curHP(), health + 1);
    EXPECT_FALSE(IsShown("携带内容与账号不符"));
}

// It has no gathering room: the run begins as soon as the room is there.
TEST_F(HeroesTest, EnterTheEchoDreamWithWhatTheyOwn) {
    User().curEchoDreamNode = 1;
    TutorialMenuMgr::Instance()->JoinOrCreateRoomInLobbyScene(GameType::EchoDream, 0, "");
    EXPECT_TRUE(Comes([] {
        return SceneName::IsEchoDream() && !SceneLoader::IsLoading() &&
               PropertyManager::Instance()->localPlayer;
    })) << Ui::Dump();
    hand.Wait(1);
    EXPECT_FALSE(IsShown("携带内容与账号不符"));
}

TEST_F(HeroesTest, PresetsPutOnWhatTheyHold) {
    UIPanelManager::ShowPanel("NewShortcutApplicationNotification");
    hand.Wait(0.5);
    hand.Look("presets-none");
    Press("编辑");
    hand.Wait(0.5);
    hand.Look("preset");
    Press("saveBtn");
    EXPECT_TRUE(Comes([] { return User().shortcutUseDataArrays[0].has_value(); }, 3));
    hand.Wait(0.3);
    hand.Look("presets");
    auto& deck = User().newCardPackageData.newCardPageDataList.at(0).newCardPackageConfig;
    const auto cards = std::exchange(deck, {});
    Press("usebtn");
    hand.Wait(0.5);
    EXPECT_TRUE(IsShown("这套卡组还没有卡牌"));
    EXPECT_TRUE(UIPanelManager::GetPanel("NewShortcutApplicationNotification")->IsShow());
    deck = cards;
    Press("usebtn");
    EXPECT_TRUE(
        Comes([] { return !UIPanelManager::GetPanel("NewShortcutApplicationNotification")->IsShow(); }, 3));
}

}  // namespace
