#include <gtest/gtest.h>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "game/online/LinkedPeer.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/RoomMessages.h"

using namespace vobrk;

namespace {

struct SentPeer : LinkedPeer {
    std::vector<uint8_t> codes;
    bool isSecure = true;
    bool IsEncryptionAvailable() const override { return isSecure; }
    bool OpCustom(uint8_t code, const Hashtable& parameters, bool, uint8_t, bool) override {
        codes.push_back(code);
        last = parameters;
        return true;
    }
    Hashtable last;
};

struct NetSystemManagerTest : testing::Test {
    SentPeer* peer = new SentPeer;
    std::vector<std::string> log;
    int hook = Log::AddHook([this](Log::Level, const std::string& line) { log.push_back(line); });
    std::string heard;

    NetSystemManagerTest() {
        QuillonNetwork::networkingPeer.reset(peer);
        peer->mMasterClientId = 1;
    }
    ~NetSystemManagerTest() override {
        KeptBase::End(Lifetime::Process);
        Log::RemoveHook(hook);
        QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>();
    }
    Delegate Hear(const std::string& mark) {
        return Listener<C2S_Chat>([this, mark](const C2S_Chat& chat) { heard += mark + chat.content + " "; });
    }
    static std::vector<uint8_t> Chat() {
        C2S_Chat chat;
        chat.content = "hi";
        return NetSystemManager::GetProtocolBytes(chat);
    }
};

TEST_F(NetSystemManagerTest, ListenersThatFailOrLeaveHarmNoOther) {
    Delegate a = Hear("a"), c = Hear("c"), late = Hear("late");
    Delegate b;
    b = Listener<C2S_Chat>([&](const C2S_Chat&) {
        NetSystemManager::RemoveListener<C2S_Chat>(a);
        NetSystemManager::RemoveListener<C2S_Chat>(b);
        NetSystemManager::AddListener<C2S_Chat>(late);
        throw std::runtime_error("expected by a test");
    });
    for (auto& one : {a, a, b, c}) NetSystemManager::AddListener<C2S_Chat>(one);
    NetSystemManager::OnEvent(180, Chat(), 0);
    EXPECT_EQ(heard, "ahi ahi chi ");
    heard.clear();
    NetSystemManager::OnEvent(180, Chat(), 0);
    EXPECT_EQ(heard, "ahi chi latehi ");
    EXPECT_EQ(log.size(), 1u);

    NetSystemManager::ClearListener<C2S_Chat>();
    NetSystemManager::OnEvent(180, Chat(), 0);
    EXPECT_EQ(heard, "ahi chi latehi ");
    EXPECT_THROW(NetSystemManager::AddListener<Room_RoomStart>(a), std::invalid_argument);
}

TEST_F(NetSystemManagerTest, WhatCannotBeReadIsDroppedWithOneLine) {
    NetSystemManager::AddListener<C2S_Chat>(Hear(""));
    auto body = [](int code, std::vector<uint8_t> rest) {
        StreamBuffer out;
        Protocol16::SerializeInteger(out, code);
        out.Write(rest);
        return Value(out.ToArray());
    };
    const Value cases[] = {
        Value(),
        Value(7),
        Value(std::vector<uint8_t>{0, 0}),
        body(158, {}),
        body(466, {}),
        body(-1, {}),
        body(32, {0, 0}),                                     // ends inside a number
        body(32, {0, 0, 0, 1, 0, 0, 0, 0, 0x7F, 0xFF, 'a'}),  // a text longer than the message
        body(33, {0xFF, 0xFF, 0, 0, 0, 0, 0, 0, 0, 0, 0x7F, 0xFF, 0xFF, 0xFF}),  // a list of 2^31 numbers
    };
    for (const Value& bad : cases) {
        log.clear();
        NetSystemManager::OnEvent(180, bad, 0);
        EXPECT_EQ(log.size(), 1u) << &bad - cases;
    }
    log.clear();
    NetSystemManager::OnEvent(180, body(88, {1, 2, 3}), 0);  // known to exist, and no more
    NetSystemManager::OnEvent(191, Chat(), 0);
    EXPECT_TRUE(log.empty());
    EXPECT_EQ(heard, "");

    auto cut = Chat();
    cut.resize(8);
    EXPECT_THROW(NetSystemManager::GetProtocol(cut), std::runtime_error);
}

TEST_F(NetSystemManagerTest, NobodySpeaksForTheServerOrTheMaster) {
    NetSystemManager::AddListener<C2S_Chat>(Hear("chat "));
    NetSystemManager::OnEvent(180, Chat(), 2);

    NetSystemManager::OnRoomCustomDataReceive().Add(
        Listener<BaseProtocol>([this](const BaseProtocol& message) {
            heard += dynamic_cast<const Room_RoomStart&>(message).syncedDataSceneName;
        }));
    Room_RoomStart start;
    start.syncedDataSceneName = "token";
    NetSystemManager::OnEvent(192, NetSystemManager::GetProtocolBytes(start), 2);
    EXPECT_EQ(heard, "");
    NetSystemManager::OnEvent(192, NetSystemManager::GetProtocolBytes(start), 1);
    EXPECT_EQ(heard, "token");

    NetSystemManager::SendRoomMessage(start);
    EXPECT_EQ(peer->last, (Hashtable{{uint8_t{244}, uint8_t{192}},
                                     {uint8_t{245}, NetSystemManager::GetProtocolBytes(start)}}));
}

TEST_F(NetSystemManagerTest, NothingSecretLeavesBeforeTheConnectionIsEncrypted) {
    C2S_Assoc bind;
    bind.password = "x";
    peer->isSecure = false;
    NetSystemManager::SendMessage(bind, true);
    EXPECT_TRUE(peer->codes.empty());
    EXPECT_EQ(log, std::vector<std::string>{"SendMessage IsEncryptionAvailable false"});
    peer->isSecure = true;
    NetSystemManager::SendMessage(bind, true);
    EXPECT_EQ(peer->codes, std::vector<uint8_t>{180});
    EXPECT_EQ(peer->last[245], Value(NetSystemManager::GetProtocolBytes(bind)));
}

}  // namespace
