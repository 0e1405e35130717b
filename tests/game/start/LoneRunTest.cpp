#include "game/start/LoneRun.h"

#include "engine/view/Input.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/core/ReplayRecord.h"
#include "game/level/flow/RewardChoice.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/view/panels/ButtonListPanel.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

// Straight into the last room, without the way there.
struct LoneRunTest : PlayedGame {
    ~LoneRunTest() override { ReplayRecord::ClearRecordFlag(); }

    static PropertyHolder& Hero() { return *PropertyManager::Instance()->localPlayer; }
    void Begin(bool isAuto, const std::string& room = "Den") {
        SceneLoader::On().beforeLoad.Add(
            Listener<>([] { RoomCustomDataManager::Instance()->randomSeed = 1; }));  // a fight like the last
        LoneRun{.room = room, .hero = "Old", .isAuto = isAuto}.Begin();
        EXPECT_TRUE(Arrives(room));
    }
};

TEST_F(LoneRunTest, IsWonByAHeroOnAutomatic) {
    Begin(true);
    EXPECT_TRUE(Comes([] { return IsShown("胜利"); }, 300));
}

TEST_F(LoneRunTest, HearsKeyboardAndMouse) {
    Begin(false);
    EXPECT_TRUE(Shows("弹药 5/5"));
    hand.Wait(2);  // until the hero has appeared
    const LvVector2 start = Hero().pos();
    Input::OnKey('a', true);
    hand.Wait(1);
    Input::OnKey('a', false);
    EXPECT_LT(Hero().pos().x, start.x - 3);
    EXPECT_EQ(Hero().pos().y, start.y);
    Input::OnMouseButton(1, true);
    hand.Wait(0.2);
    Input::OnMouseButton(1, false);
    EXPECT_TRUE(Shows("弹药 4/5"));
}

TEST_F(LoneRunTest, IsLostByWhoDoesNothingAndBeginsAgain) {
    Begin(false);
    EXPECT_TRUE(Comes([] { return IsShown("失败"); }, 300));
    hand.Key(Key::Enter);
    EXPECT_TRUE(Comes([] { return !IsShown("失败") && IsShown("生命 8/8"); }));
}

TEST_F(LoneRunTest, AsksForARewardBeforeItGoesOn) {
    Begin(false, "Pond");
    hand.Wait(2);
    MyLockvaneManager::EnterTick(
        [] { TriggerManager::instance()->ChangeScene(nullptr, ChangeSceneType::Portal); });
    EXPECT_TRUE(Shows("选择奖励"));
    hand.Wait(0.5);
    hand.Look("reward");
    const SelectRewardItemData reward = rewardChoice->holderRewardDic[1].at(1);
    Press(ButtonListPanel::NameOf(reward.type, reward.config));
    EXPECT_TRUE(Comes([] { return !IsShown("选择奖励"); }));
    EXPECT_EQ(rewardChoice->Taken(1)->config, reward.config);
    EXPECT_TRUE(Arrives("Lanes"));
}

}  // namespace
