/*
 * Gives account tests a running game and a server they control. AccountFixture installs a
 * SilentPeer as the network peer; tests call Receive to speak as the server and Sent to read the
 * game's messages. Listeners and the error log are gathered in members, and TearDown detaches
 * them.
 */
#pragma once
#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Hand.h"
#include "engine/world/World.h"
#include "game/account/UserDataManager.h"
#include "game/config/AssetLoadConfig.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/ui/UIPanelManager.h"
#include "tests/TestFolder.h"
#include "tests/game/config/TableRows.h"

namespace vobrk {

// A server that says nothing by itself: the test speaks for it and reads what was sent to it.
class SilentPeer : public LinkedPeer {
public:
    std::vector<std::unique_ptr<BaseProtocol>> sent;
    int connects = 0;
    bool isReachable = true;
    bool isSecure = false;

    bool IsEncryptionAvailable() const override { return isSecure; }
    // Only begins to connect. The outcome comes with a later DispatchIncomingCommands, so a test
    // can look at the state in between.
    bool Connect(const std::string&, const std::string&) override {
        connects++;
        State = ClientState::ConnectingToMasterserver;
        return true;
    }
    bool ReconnectAndRejoin() override { return false; }
    void Disconnect() override { State = ClientState::Disconnecting; }
    bool OpCustom(uint8_t code, const Hashtable& parameters, bool, uint8_t, bool) override;
    void DispatchIncomingCommands() override;
    // Copies the messages of one type in the order they were sent. They stay in sent, so asking
    // twice gives the same answer.
    template <class Message>
    std::vector<Message> Sent() const {
        std::vector<Message> found;
        for (auto& message : sent) {
            if (auto* one = dynamic_cast<const Message*>(message.get())) found.push_back(*one);
        }
        return found;
    }
};

// The game after its start, with the content's own tables.
class AccountFixture : public testing::Test {
protected:
    void SetUp() override;
    void TearDown() override;
    // For as long as the test runs.
    void Hear(std::string_view event, Delegate listener);
    static void Receive(const BaseProtocol& message);

    TestFolder folder;
    // Made here but owned by the network once SetUp has run; don't delete it or use it after
    // TearDown.
    SilentPeer* peer = new SilentPeer;
    UserDataManager* user = nullptr;
    Hand hand;
    // Keeps event and listener together, because TearDown needs both to remove them.
    std::vector<std::pair<std::string, Delegate>> heard;
    std::vector<std::string> errors;
    // Declared after errors, so the list exists before the hook can write to it. Being set at
    // construction, it also catches errors logged during SetUp.
    int hook = Log::AddHook([this](Log::Level level, const std::string& line) {
        if (level == Log::Level::Error) errors.push_back(line);
    });
};

}  // namespace vobrk
