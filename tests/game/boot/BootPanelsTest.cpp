/*
 * Tests the panels shown before the game by pressing buttons and keys as a player would. Make puts
 * a prefab under the master canvas, and hand lets time pass and does the pressing. Shows looks for
 * text in what the UI holds at that moment and does not wait, so time must pass before it where a
 * panel needs a while to appear. Saved files go to a folder of the test, and a function stands in
 * for the browser.
 */
#include <gtest/gtest.h>

#include "engine/assets/AssetPackage.h"
#include "engine/platform/Browser.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Hand.h"
#include "engine/view/Input.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/World.h"
#include "game/boot/DownloadPanel.h"
#include "game/boot/DriverConfirmNotification.h"
#include "game/boot/PrivacyPolicyPanel.h"
#include "game/core/EventDispatcher.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

std::string opened;

class BootPanelsTest : public testing::Test {
protected:
    void SetUp() override {
        SaveFiles::SetRoot(folder.path);
        AssetPackage::Default().AddFolder("content");
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        SetBrowser([](const std::string& url) { return opened = url, true; });
    }
    void TearDown() override {
        // The world goes first, as its objects may still use assets of the package.
        World::Quit();
        AssetPackage::Default().Clear();
        SetBrowser(nullptr);
    }
    template <class Panel>
    Panel& Make(std::string_view address) {
        return *World::Instantiate(address, Canvas::Master().Owner())->GetComponent<Panel>();
    }
    bool Shows(std::string_view text) { return Ui::Dump().find(text) != std::string::npos; }
    TestFolder folder;
    Hand hand;
};

TEST_F(BootPanelsTest, ConsentIsAskedForOnce) {
    {
        auto& panel = Make<PrivacyPolicyPanel>("^^PrivacyPolicyPanel.prefab");
        hand.Wait(0.5);
        hand.Look("consent");
        EXPECT_TRUE(hand.Press(*panel.policyBtn));
        EXPECT_TRUE(opened.starts_with("https://") && opened.ends_with("/privacy_policy.html")) << opened;
        // This browser fails to open, so the address has to appear as text instead, for which the
        // dialog must be in the world.
        SetBrowser([](const std::string&) { return false; });
        Make<DriverConfirmNotification>("^^DriverConfirmNotification.prefab");
        hand.Wait(0.1);
        EXPECT_TRUE(hand.Press(*panel.serverBtn));
        EXPECT_TRUE(Shows("/user_agreement.html"));
        hand.Wait(0.5);
        EXPECT_TRUE(hand.Press(*DriverConfirmNotification::Instance()->confirmBtn));
        hand.Wait(0.5);
        EXPECT_TRUE(hand.Press(*panel.cancelBtn));
        EXPECT_TRUE(Stage::IsClosed());
        hand.Wait(0.5);
        // Cancel has closed the stage, but the panel can be shown again and still takes an answer.
        panel.GetComponent<Notification>()->Show();
        hand.Wait(0.5);
        EXPECT_TRUE(hand.Press(*panel.agreeBtn));
        hand.Wait(0.5);
        EXPECT_TRUE(panel.IsAgree());
        EXPECT_FALSE(panel.Owner()->IsActive());
    }
    // The block has ended, so no reference to the old panel can be used beyond this point. Consent
    // outlasts the world, and the new panel offers no button to press.
    World::Quit();
    auto& again = Make<PrivacyPolicyPanel>("^^PrivacyPolicyPanel.prefab");
    hand.Wait(0.5);
    EXPECT_FALSE(hand.Press(*again.agreeBtn));
}

TEST_F(BootPanelsTest, EnterAndEscapeAnswer) {
    auto& panel = Make<PrivacyPolicyPanel>("^^PrivacyPolicyPanel.prefab");
    auto& dialog = Make<DriverConfirmNotification>("^^DriverConfirmNotification.prefab");
    hand.Wait(0.1);
    // 0.1 s after it was made, the panel does not take the key yet. The same key is accepted at
    // the end of this test.
    hand.Key(Key::Enter);
    EXPECT_FALSE(panel.IsAgree()) << "nobody has seen it yet";
    for (int key : {Key::Enter, Key::Escape}) {
        int answers = 0;
        // Both keys lead to the same callback here, and each press must call it just once.
        dialog.ShowBaseConfirmNotification(
            "提示", "notice", [&] { answers++; }, "确定", "", {}, false);
        hand.Wait(0.5);
        hand.Key(key);
        EXPECT_EQ(answers, 1);
        hand.Wait(0.5);
        EXPECT_FALSE(Shows("notice"));
    }
    EXPECT_FALSE(panel.IsAgree()) << "it lay behind";
    // Escape does not refuse consent, although the cancel button would close the stage.
    hand.Key(Key::Escape);
    EXPECT_FALSE(Stage::IsClosed());
    hand.Key(Key::Enter);
    EXPECT_TRUE(panel.IsAgree());
}

TEST_F(BootPanelsTest, ADownloadIsAskedForWhereItCostsAndShowsItsWay) {
    auto& bus = EventDispatcher::Instance();
    auto& dialog = Make<DriverConfirmNotification>("^^DriverConfirmNotification.prefab");
    auto& panel = Make<DownloadPanel>("^^DownloadPanel.prefab");
    bool begun = false;
    bus.AddListener(PatchEvent::UserBeginDownloadWebFiles, Listener<>([&] { begun = true; }));
    hand.Wait(0.1);

    DownloadPanel::isOnLocalAreaNetwork = [] { return false; };
    // 5 << 20 bytes are 5242880, which the dialog shows as 5.00.
    bus.Dispatcher(PatchEvent::FoundUpdateFiles, int32_t(3), int64_t(5) << 20);
    // The function is static and outlasts this test. The question has been raised by now, so
    // changing the answer does not take it back.
    DownloadPanel::isOnLocalAreaNetwork = [] { return true; };
    hand.Wait(0.5);
    hand.Look("traffic");
    EXPECT_FALSE(begun);
    EXPECT_TRUE(Shows("5.00"));
    EXPECT_FALSE(hand.Press(*dialog.cancelBtn));
    EXPECT_TRUE(hand.Press(*dialog.confirmBtn));
    EXPECT_TRUE(begun);
    // The listener refers to the local variable begun, and the dispatcher outlives this test, so
    // the listener must go before the test ends.
    bus.ClearListener(PatchEvent::UserBeginDownloadWebFiles);

    bus.Dispatcher(PatchEvent::DownloadProgressUpdate,
                   DownloadProgress{"DefaultPackage", 0.5f, 3, 1, 5 << 20, 2 << 20});
    hand.Wait(0.5);
    hand.Look("download");
    EXPECT_TRUE(Shows("2.00MB /5.00MB"));
    // The slider goes by bytes: 2 MB of 5 MB are 0.4, not the 0.5 that the event carries as well.
    EXPECT_NEAR(panel.slider->Value(), 0.4, 0.001);
    bus.Dispatcher(PatchEvent::UpdateDone);
    EXPECT_FALSE(panel.slider.Object()->IsActive());
}

}  // namespace
