#pragma once
#include <gmock/gmock.h>

#include <optional>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Clock.h"
#include "engine/base/LocalRandom.h"
#include "engine/base/MainThread.h"
#include "engine/platform/SaveFiles.h"
#include "engine/platform/WebSender.h"
#include "engine/ui/Hand.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/AudioClipManager.h"
#include "game/core/BuildSetting.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/hud/guide/GuideScript.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/InputFieldNotification.h"
#include "service/ServiceLink.h"
#include "service/WebServer.h"
#include "tests/TestFolder.h"

namespace vobrk {

// The whole game from its first scene on, with servers of its own, played as a player does: by what the
// screen shows, and with a finger. Time is led, so that a wait of minutes takes as long as its frames.
//     Press("点击登录");
//     EXPECT_TRUE(Shows("设置名字"));
class PlayedGame : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override { Kill(); }

    // How the game reaches the service.
    virtual std::unique_ptr<Link> MakeLink() { return std::make_unique<ServiceLink>(*service); }

    void Start();
    void Kill();

    // Plays on until it is so, for a minute at most.
    bool Comes(const std::function<bool()>& what, double seconds = 60);
    static bool IsShown(const std::string& text);
    bool Shows(const std::string& text) {
        return Comes([&] { return IsShown(text); });
    }
    bool Arrives(std::string_view scene);

    // Goes back into the run that was left, which waits until the player has closed the settings.
    void Resume(std::string_view scene);

    // Presses what says this, or has this name, if a finger can reach it now.
    bool TryPress(std::string_view what);
    void Press(std::string_view what);
    void Press(const Widget& widget) {
        EXPECT_TRUE(Comes([&] { return hand.Press(widget); })) << widget.Owner()->name;
    }

    // From the first picture to the town: as a new guest, or as the last one.
    bool EntersTown();

    // A step nearer to the town; true when it is there.
    bool Advance();

    // Lets another player's session pass for one of the same game, so that both can share a room.
    void ShareVersion(const std::string& uid);

    // What the keys of the account's stored settings end with, on this server.
    std::string ServerKey() const { return Digits(service->Key().PublicHalf()); }

    bool isBeginner = false;  // lessons stop the player on the way; else the player knows the game already
    std::optional<Clock::Lead> clock{std::in_place};  // none: real time, for servers that keep their own
    TestFolder folder;
    Hand hand;
    std::unique_ptr<Service> service;
    std::unique_ptr<WebServer> web;

private:
    static std::string InPlayersLanguage(std::string_view text);
    // Waits for answers that are truly on their way: led time would outrun them.
    void WaitForWeb() const;
};

}  // namespace vobrk
