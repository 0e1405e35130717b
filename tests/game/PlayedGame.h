#pragma once
#include <gmock/gmock.h>

#include <optional>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Clock.h"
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
    void SetUp() override {
        SaveFiles::SetRoot(folder.path);
        MainThread::ClaimForThisThread();
        AudioClipManager::soundPlayer = nullptr;  // music would take longer to unpack than most tests
        service = std::make_unique<Service>();
        GuideScript::isTeaching = isBeginner;
        web = std::make_unique<WebServer>(WebServer::Settings{.content = "content"});
        Start();
    }
    void TearDown() override { Kill(); }

    // How the game reaches the service.
    virtual std::unique_ptr<Link> MakeLink() { return std::make_unique<ServiceLink>(*service); }

    void Start() {
        AssetPackage::Default().AddFolder("content");
        AssetPackage::Default().AddFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                          "content");
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(MakeLink());
        BuildSetting::Set("CDNUrl", web->Address() + "/cdn.txt");
        BuildSetting::Set("BoardUrl", web->Address() + "/KorvaneBoard.txt");
        BuildSetting::Set("LogServerUrl", web->Address());
        BuildSetting::Set("ChannelLogUrl", web->Address());
        BuildSetting::Set("RecordUrl", web->Address() + "/record");
        World::SetHasView(true);
        SceneLoader::Load(std::string(SceneName::Scene_Driver));
        hand.Wait(0.3);
    }
    void Kill() {
        World::Quit();
        ReplayRecord::ClearRecordFlag();
        AssetPackage::Default().Clear();
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }

    // Plays on until it is so, for a minute at most.
    bool Comes(const std::function<bool()>& what, double seconds = 60) {
        for (double passed = 0; passed < seconds; passed += 0.02) {
            if (what()) return true;
            if (!clock) usleep(500);
            WaitForWeb();
            hand.Wait(0.02);
        }
        return what();
    }
    static bool IsShown(const std::string& text) {
        return Ui::Dump().find(InPlayersLanguage(text)) != std::string::npos;
    }
    bool Shows(const std::string& text) {
        return Comes([&] { return IsShown(text); });
    }
    bool Arrives(std::string_view scene) {
        return Comes([&] { return SceneName::current() == scene && !SceneLoader::IsLoading(); });
    }

    // The run that was left waits behind the settings until the player has looked.
    void Resume(std::string_view scene) {
        EXPECT_TRUE(Shows("你还在一个房间里"));
        Press("确定");
        EXPECT_TRUE(Arrives(scene));
        EXPECT_TRUE(Comes([] { return MyLockvaneManager::play->IsSinglePlayerPause; }));
        Press("closeBtn");
    }

    // Presses what says this, or has this name, if a finger can reach it now.
    bool TryPress(std::string_view what) {
        const std::string text = InPlayersLanguage(what);
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->text != text && widget->Owner()->name != what) continue;
            while (widget && !widget->catchesPointer) widget = widget->ParentWidget();
            if (widget && hand.Press(*widget)) return true;
        }
        return false;
    }
    void Press(std::string_view what) {
        EXPECT_TRUE(Comes([&] { return TryPress(what); })) << what;
    }
    void Press(const Widget& widget) {
        EXPECT_TRUE(Comes([&] { return hand.Press(widget); })) << widget.Owner()->name;
    }

    // From the first picture to the town: as a new guest, or as the last one.
    bool EntersTown() {
        BuildSetting::Set("LoginAsGuest", "yes");
        return Comes([&] { return Advance(); });
    }

    // A step nearer to the town; true when it is there.
    bool Advance() {
        if (SceneName::IsLobby() && !SceneLoader::IsLoading()) return true;
        if (TryPress("同意") || TryPress("startGameBtn")) return false;
        auto* dialog = UIPanelManager::GetPanel<InputFieldNotification>();
        if (dialog && dialog->GetNotification()->IsVisible()) {
            if (!dialog->confirmBtn.Object()->IsActive()) {
                hand.PressAt({640, 600});  // the guide talks
            } else if (dialog->inputField->text.empty() && hand.Press(*dialog->inputField)) {
                hand.Type("winner");
                hand.Press(*dialog->confirmBtn);
            }
            return false;
        }
        if (!IsShown("hook")) return TryPress("sureBtn"), false;
        return TryPress("点击登录"), false;
    }

    // Who has no game can come into its rooms, too.
    void ShareVersion(const std::string& uid) {
        const Session* game = service->FindSession(QuillonNetwork::player().UserId);
        service->FindSession(uid)->version = game->version;
    }

    // Behind what the game keeps of its account there.
    std::string ServerKey() const { return Digits(service->Key().PublicHalf()); }

    bool isBeginner = false;  // whom lessons stop on the way; else the player knows the game already
    std::optional<Clock::Lead> clock{std::in_place};  // none: real time, for servers that keep their own
    TestFolder folder;
    Hand hand;
    std::unique_ptr<Service> service;
    std::unique_ptr<WebServer> web;

private:
    static std::string InPlayersLanguage(std::string_view text) {
        return Localisation::Translate(text).value_or(std::string(text));
    }
    // Led time would outrun answers that are truly on their way.
    void WaitForWeb() const {
        for (int i = 0; i < 5000 && clock && WebSender::CountUnderWay() > 0; i++) usleep(200);
    }
};

}  // namespace vobrk
