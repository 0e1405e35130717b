#include "engine/world/SceneLoader.h"
#include "game/core/EventName.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/panels/settings/NewSettingNotification.h"
#include "game/panels/settings/fpsClass.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class SettingsPanelTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        LocalSettings::followers.scaleLight = [this](float scale) { told += Text("light {0} ", scale); };
        UIPanelManager::ShowPanel("NewSettingNotification");
        hand.Wait(0.3);
        panel = UIPanelManager::GetPanel<NewSettingNotification>();
    }
    void TearDown() override {
        LocalSettings::followers = {};
        SettingSubPanel::exits = {};
        ControlSubPanel::detachStuck = {};
        AccountFixture::TearDown();
    }
    // Drags the handle to a share of the slider's length.
    void DragTo(const Slider& slider, float share) {
        Vector2 middle = *Ui::CenterOf(slider);
        Vector2 left = middle - Vector2{slider.Size().x / 2, 0};
        hand.Drag(middle, left + Vector2{slider.Size().x * share, 0});
    }
    NewSettingNotification* panel = nullptr;
    std::string told;
};

// As in a room that a developer has entered directly.
TEST_F(SettingsPanelTest, ShowTheAccountWithoutALogin) {
    user->passSpecialGameTypeTime.clear();
    EXPECT_TRUE(hand.Press(panel->tapBtn[2]));
    EXPECT_EQ(panel->accountSubPanel->bigMapFinishNumText->text, "0");
}

TEST_F(SettingsPanelTest, StoreAndApplyWhatIsPressedDraggedAndSwitched) {
    LocalSettings::followers.showFps = &fpsClass::Show;
    LocalSettings::followers.shakeCamera = [&](bool shakes) { told += Text("shake {0} ", shakes); };
    SettingSubPanel& general = *panel->settingSubPanel;
    // At the slider's end, the knob sticks out.
    const Slider& music = *general.bgmSlider;
    const Vector2 end = *Ui::CenterOf(music) + Vector2{music.Size().x / 2, 0};
    hand.Drag(end + Vector2{18, 0}, *Ui::CenterOf(music));
    EXPECT_NEAR(user->bgmVolume, 0.5f, 0.01f);
    DragTo(*general.bgmSlider, 0.25f);
    DragTo(*general.soundEffectSlider, 0.75f);
    hand.Look("settings");
    EXPECT_NEAR(user->bgmVolume, 0.25f, 0.01f);
    EXPECT_NEAR(user->effectSoundVolume, 0.75f, 0.01f);
    EXPECT_TRUE(hand.Press(*general.highResolutionBtn));
    EXPECT_TRUE(hand.Press(*general.showFPSBtn));
    EXPECT_TRUE(hand.Press(*general.shakeBtn));
    EXPECT_EQ(told, "light 0.6 shake false ");
    EXPECT_EQ(user->resolutionLevel, 1);
    EXPECT_TRUE(user->isShowFPS);
    hand.Wait(0.8);
    EXPECT_NE(Ui::Dump().find("FPS: 60.00"), std::string::npos);
    EXPECT_FALSE(user->isShake);

    EXPECT_TRUE(hand.Press(panel->tapBtn[1]));
    EXPECT_EQ(panel->titleText->text, "摇杆设置");
    ControlSubPanel& controls = *panel->controlSubPanel;
    EXPECT_FALSE(controls.joystickSliderObj.Object()->IsActive());
    EXPECT_TRUE(hand.Press(controls.joystickTypeBtn[0]));
    hand.Wait(0.1);
    told.clear();
    Hear(EventName::UserDataEvent::OnJoystickOffsetChange, Listener<>([&] { told = "moved "; }));
    Hear(EventName::UserDataEvent::AdjustableUIApplyChange, Listener<>([&] { told += "applied"; }));
    DragTo(*controls.joystickSlider, 0.75f);
    EXPECT_EQ(told, "moved ");
    DragTo(*controls.controlBtnSlider, 0.25f);
    EXPECT_EQ(told, "moved applied");
    hand.Look("settings-controls");
    EXPECT_EQ(user->joystickType, 0);
    EXPECT_NEAR(user->statickJoystickOffset, 1.5f, 0.02f);
    EXPECT_NEAR(user->clickBtnOffset, 0.5f, 0.02f);

    EXPECT_FALSE(controls.stuckDetachButton.Object()->IsActive());  // no run has set it yet

    // After closing and opening, it shows the same page with the current values.
    EXPECT_TRUE(hand.Press(*panel->closeBtn));
    hand.Wait(0.5);
    user->clickBtnOffset = 2;
    ControlSubPanel::detachStuck = [&] { told = "freed"; };
    UIPanelManager::ShowPanel("NewSettingNotification");
    hand.Wait(0.3);
    EXPECT_TRUE(controls.Owner()->IsActive());
    EXPECT_FALSE(general.Owner()->IsActive());
    EXPECT_EQ(controls.controlBtnSlider->Value(), 2);
    EXPECT_TRUE(hand.Press(*controls.stuckDetachButton));
    EXPECT_EQ(told, "freed");
    EXPECT_FALSE(panel->IsShow());
}

TEST_F(SettingsPanelTest, ChangeWhatIsSeenInABattle) {
    EXPECT_TRUE(hand.Press(panel->tapBtn[3]));
    EXPECT_EQ(panel->titleText->text, "猎魔设置");
    GameSubPanel& game = *panel->gameSubPanel;
    int most = 0, read = 0;
    LocalSettings::followers.limitEffects = [&](const EffectLimits& limits) { most = limits.UIFlyNumSelf; };
    LocalSettings::followers.readEffectTransparency = [&] { read++; };
    EXPECT_TRUE(hand.Press(game.effectBtn[0]));
    EXPECT_EQ(most, 50);
    EXPECT_TRUE(hand.Press(game.cardAutoActiveBtn[2]));
    EXPECT_EQ(user->PlayerAutoActiveCard, 2);

    EXPECT_FALSE(game.selfEffectSliderObj->Owner()->IsActive());
    EXPECT_TRUE(hand.Press(game.showplayerBtn[3]));
    EXPECT_EQ(read, 1);  // showing the sliders stores nothing
    hand.Wait(0.1);
    DragTo(*game.selfEffectSlider, 0.379f);
    EXPECT_EQ(user->selfEffectTransparency, 37);
    EXPECT_GT(read, 1);

    EXPECT_TRUE(hand.Press(game.screenEffectBtn[1]));
    EXPECT_EQ(user->HideDevazaScreenEffect, 1);
    for (auto [height, stored] : {std::pair{2.5f, 2}, {3.5f, 4}}) {
        game.buffAboveHeightSlider->SetValue(height);
        EXPECT_EQ(user->BuffAboveHeight, stored);
    }
    EXPECT_EQ(game.buffAboveDisplayBtn->text, "不隐藏");
    for (const char* text : {"玩家", "非玩家", "全部", "不隐藏"}) {
        EXPECT_TRUE(hand.Press(*game.buffAboveDisplayBtn));
        EXPECT_EQ(game.buffAboveDisplayBtn->text, text);
    }
    hand.Wait(0.4);
    hand.Look("settings-hunt");
}

TEST_F(SettingsPanelTest, StayOpenInTheNextScene) {
    const SettingSubPanel& general = *panel->settingSubPanel;
    for (const char* scene : {"Lobby", "BigMap1", "Lobby"}) {
        SceneName::AfterSceneUnloaded(scene);
        SceneLoader::On().afterLoad.Raise("test");
        EXPECT_EQ(general.changeAccountBtn.Object()->IsActive(), SceneName::IsLobby());
        EXPECT_EQ(general.leaveRoomBtn.Object()->IsActive(), !SceneName::IsLobby());
    }
    SceneName::AfterSceneUnloaded(SceneName::Scene_Login);  // somebody else has logged in with the account
    SceneLoader::On().afterLoad.Raise("test");
    EXPECT_FALSE(panel->IsShow());
}

TEST_F(SettingsPanelTest, LeaveTheRun) {
    std::string told;
    std::string question;
    SettingSubPanel::exits = {[&] { return question; },   [&] { told += "room "; },
                              [&] { told += "settle "; }, [&] { told += "run "; },
                              [&] { told += "alone "; },  [&] { told += "replay "; }};
    Hear(EventName::GameEvent::OnForceQuit, Listener<>([&] { told += "quit "; }));
    struct Case {
        std::string_view scene;
        ReplayMode mode;
        std::string expected;
    };
    for (const Case& one : {Case{"Room", ReplayMode::NO_REPLAY, "room "},
                            Case{"BigMap1", ReplayMode::RECORD_REPLAY, "settle quit run "},
                            Case{"BigMap1", ReplayMode::SINGLE_PLAYER, "settle quit alone "},
                            Case{"BigMap1", ReplayMode::LOAD_REPLAY, "settle quit run replay "},
                            Case{"TrainingRoom1", ReplayMode::NO_REPLAY, "run "}}) {
        SceneName::AfterSceneUnloaded(one.scene);
        ReplayRecord::replayMode = one.mode;
        UIPanelManager::ShowPanel("NewSettingNotification");
        hand.Wait(0.3);
        EXPECT_FALSE(panel->settingSubPanel->changeAccountBtn.Object()->IsActive());
        EXPECT_TRUE(hand.Press(*panel->settingSubPanel->leaveRoomBtn));
        EXPECT_EQ(std::exchange(told, ""), one.expected) << one.scene;
        EXPECT_EQ(ReplayRecord::replayMode, ReplayMode::NO_REPLAY);
        hand.Wait(0.5);
        EXPECT_FALSE(panel->IsShow());
    }
    question = "离开冒险";
    SceneName::AfterSceneUnloaded("BigMap1");
    UIPanelManager::ShowPanel("NewSettingNotification");
    hand.Wait(0.3);
    EXPECT_TRUE(hand.Press(*panel->settingSubPanel->leaveRoomBtn));
    hand.Wait(0.5);
    EXPECT_EQ(told, "");
    EXPECT_TRUE(hand.Press(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn));
    EXPECT_EQ(told, "settle quit run ");
    hand.Wait(0.5);

    SceneName::AfterSceneUnloaded("Lobby");
    UIPanelManager::ShowPanel("NewSettingNotification");
    hand.Wait(0.3);
    EXPECT_FALSE(panel->settingSubPanel->leaveRoomBtn.Object()->IsActive());
    EXPECT_TRUE(panel->settingSubPanel->changeAccountBtn.Object()->IsActive());
}

}  // namespace
