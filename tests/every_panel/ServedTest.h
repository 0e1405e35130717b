#pragma once
#include "engine/assets/Localisation.h"
#include "game/core/SceneName.h"
#include "game/ui/dialogs/ConfirmNotification.h"
#include "service/Goods.h"
#include "tests/every_panel/ServedPeer.h"

namespace vobrk {

// Base of tests that play in the town with the service behind the game, from the press of a finger to the
// account's goods.
class ServedTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        Localisation::RefreshSources();
    }
    void Enter(const std::string& name = "player") {
        auto served = std::make_unique<ServedPeer>(service);
        server = served.get();
        SceneName::AfterSceneUnloaded("Lobby");
        QuillonNetwork::networkingPeer = std::move(served);
        QuillonNetwork::CustomInit();
        server->Enter(name);
        hand.Wait(0.1);
        ASSERT_FALSE(user->roleDataArray.empty());
    }

    const std::string& Uid() const { return server->LocalPlayer->UserId; }
    void Give(int type, int num, const std::string& config = "") {
        service.Step([&] { Goods::Give(service, Uid(), type, config, num); });
        Goods::TellBalances(service, *service.FindSession(Uid()), {type});
        hand.Wait(0.1);
    }
    int Balance(int material) { return service.accounts.Balance(Uid(), material); }

    void Press(const Widget& widget) {
        EXPECT_TRUE(hand.Press(widget)) << widget.Owner()->name;
        hand.Wait(0.5);
    }
    void Press(const Elements& item) { Press(*item.Root()->GetComponent<Widget>()); }
    void PressShown(std::string_view name) {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return Press(*widget);
        }
        ADD_FAILURE() << "no " << name;
    }
    void Agree() { Press(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn); }
    void CloseRewards() {
        UIPanelManager::HidePanel("NewOpenGetItemsNotification");
        hand.Wait(0.5);
    }
    // Loses the messages that are on their way to the game, and logs in again.
    void LoseLine() {
        server->Lose();
        server->lateFrames = 0;
        hand.Wait(0.3);
        user->disconnectInLobby = true;
        server->Return();
    }
    // The service gets the request of this press, but the game doesn't get the answer.
    void PressAndLoseLine(const Widget& button) {
        server->lateFrames = INT_MAX;
        Press(button);
        LoseLine();
        hand.Wait(1);
    }
    template <class Panel, class... Args>
    Panel& Open(Args&&... args) {
        UIPanelManager::ShowPanel<Panel>(std::forward<Args>(args)...);
        hand.Wait(0.6);
        return *UIPanelManager::GetPanel<Panel>();
    }

    const Clock::Lead lead;
    int64_t ahead = 0;  // how many ms the service's clock is ahead
    Service service{{.file = "", .now = [this] { return Clock::UnixMilliseconds() + ahead; }}};
    ServedPeer* server = nullptr;
};

}  // namespace vobrk
