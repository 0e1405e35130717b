#include <deque>

#include "engine/base/EnumName.h"
#include "engine/view/Input.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/InputFieldNotification.h"
#include "tests/game/PlayedGame.h"

using namespace vobrk;

namespace {

enum class Fault { Delay, Drop, Double, Swap, Cut, Silence };

// Carries every packet between game and service, and does one of them wrong.
class Relay : public ServiceLink {
public:
    using ServiceLink::ServiceLink;
    static inline int packets = 0, at = -1;
    static inline Fault fault;

    void Open(const std::string& address) override {
        waiting.clear();
        arrived.clear();
        isSilent = false;
        ServiceLink::Open(address);
    }
    void Send(const std::vector<uint8_t>& packet, How how) override {
        Carry([this, packet, how] { ServiceLink::Send(packet, how); });
    }
    std::optional<std::vector<uint8_t>> Receive() override {
        while (auto packet = ServiceLink::Receive())
            Carry([this, packet = *packet] { arrived.push_back(packet); });
        while (!waiting.empty() && Clock::Seconds() >= goOnAt) {
            auto next = std::move(waiting.front());
            waiting.pop_front();
            next();
        }
        if (arrived.empty()) return {};
        auto packet = std::move(arrived.front());
        arrived.pop_front();
        return packet;
    }

private:
    void Carry(std::function<void()> packet) {
        bool isMeant = packets++ == at;
        if (isMeant && (fault == Fault::Cut || fault == Fault::Silence)) isSilent = true;
        if (isMeant && fault == Fault::Cut) Close();
        if (isSilent || (isMeant && fault == Fault::Drop)) return;
        if (isMeant && fault == Fault::Delay) goOnAt = Clock::Seconds() + 8;
        if (isMeant && fault == Fault::Swap) return void(swapped = packet);
        if (isMeant && fault == Fault::Double) waiting.push_back(packet);
        waiting.push_back(std::move(packet));
        if (swapped) waiting.push_back(std::exchange(swapped, nullptr));
    }

    std::deque<std::function<void()>> waiting;
    std::function<void()> swapped;
    double goOnAt = 0;
    std::deque<std::vector<uint8_t>> arrived;
    bool isSilent = false;
};

class RelayTest : public PlayedGame {
protected:
    std::unique_ptr<Link> MakeLink() override { return std::make_unique<Relay>(*service); }

    // Does what the screen asks of a new player until the lobby is there. The screen must never ask for
    // nothing for longer than the ten seconds that a silent server is given.
    void PlayToTheLobby() {
        double lastDone = Clock::Seconds(), longest = 0;
        bool isThere = Comes([&] {
            if (SceneName::IsLobby() && !SceneLoader::IsLoading()) return true;
            if (!DoWhatIsAsked()) return false;
            longest = std::max(longest, Clock::Seconds() - lastDone);
            lastDone = Clock::Seconds();
            return false;
        });
        EXPECT_TRUE(isThere) << Ui::Dump();
        EXPECT_LT(longest, 12);
    }

    bool DoWhatIsAsked() {
        if (TryPress("重试") || TryPress("closeBtn") || TryPress("同意")) return isNamed = false, true;
        if (IsShown("只能重新开始")) return TryPress("重新开始");
        auto* dialog = UIPanelManager::GetPanel<InputFieldNotification>();
        if (dialog && dialog->GetNotification()->IsVisible()) {
            if (!dialog->confirmBtn.Object()->IsActive())
                return hand.PressAt({640, 600}), true;  // the guide talks
            if (isNamed || !hand.Press(*dialog->inputField)) return false;
            while (!dialog->inputField->text.empty()) hand.Key(Key::Backspace);
            hand.Type(name);
            return isNamed = TryPress("confirmBtn");
        }
        if (!IsShown("hook")) return TryPress("sureBtn");
        return TryPress("点击登录");
    }

    // Back to the login, as somebody new.
    void BecomeNew(const std::string& newName) {
        name = newName;
        isNamed = false;
        PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::ClientVisitorUid, "", ServerKey());
        PlayerPrefsManager::SavePlayerPrefsEncryption<std::string>(PlayerPrefsKey::LastLoginUid, "");
        TutorialMenuMgr::Disconnect();
        ASSERT_TRUE(Arrives("Login"));
    }

    std::string name = "new0";
    bool isNamed = false;
};

TEST_F(RelayTest, WhateverGoesWrongOnTheWayThePlayerGetsIn) {
    PlayToTheLobby();
    int rounds = 0;
    BecomeNew("count");
    Relay::packets = 0;
    PlayToTheLobby();
    int steps = Relay::packets;
    EXPECT_GT(steps, 8);
    for (Fault fault : {Fault::Delay, Fault::Drop, Fault::Double, Fault::Swap, Fault::Cut, Fault::Silence}) {
        for (int step = 0; step < steps; step++) {
            SCOPED_TRACE(Text("{0} of packet {1}", EnumName(fault), step));
            BecomeNew(Text("new{0}", ++rounds));
            Relay::packets = 0;
            Relay::at = step;
            Relay::fault = fault;
            PlayToTheLobby();
            Relay::at = -1;
            if (HasFailure()) return;
        }
    }
}

}  // namespace
