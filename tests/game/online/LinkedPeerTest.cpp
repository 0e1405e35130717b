#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "game/online/LinkedPeer.h"

using namespace vobrk;

namespace {

// A way to a service that says nothing.
struct SilentLink : Link {
    inline static State state = State::Closed;
    void Open(const std::string&) override { state = State::Opening; }
    void Close() override { state = State::Closed; }
    State GetState() const override { return state; }
    int RoundTripTime() const override { return 0; }
    std::vector<uint8_t> MakeKey() override { return {}; }
    std::string TakeKey(const std::vector<uint8_t>&) override { return ""; }
    void Send(const std::vector<uint8_t>&, How) override {}
    void Flush() override {}
    void SendInThread(const std::vector<uint8_t>&, uint8_t, int) override {}
    std::optional<std::vector<uint8_t>> Receive() override { return {}; }
};

TEST(LinkedPeerTest, ALinkThatOpensLateIsGivenItsTimeFromThenOn) {
    const Clock::Lead clock;
    LinkedPeer peer(std::make_unique<SilentLink>());
    auto wait = [&](double seconds) {
        for (double passed = 0; passed < seconds; passed += 0.5) {
            Clock::Advance(0.5);
            peer.DispatchIncomingCommands();
        }
    };
    peer.Connect("somewhere", "1.0");
    peer.DispatchIncomingCommands();
    wait(9);
    EXPECT_EQ(SilentLink::state, Link::State::Opening);
    SilentLink::state = Link::State::Open;
    wait(9);
    EXPECT_EQ(SilentLink::state, Link::State::Open);
    wait(3);
    EXPECT_EQ(SilentLink::state, Link::State::Closed);
}

}  // namespace
