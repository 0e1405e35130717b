/*
 * Checks against a local HTTP server that guide events reach the channel log only after the guide
 * was begun, and once each even when it is begun again. A marker request posted last tells the
 * test when everything before it has arrived.
 */
#include "engine/base/MainThread.h"
#include "game/account/connection/LogManager.h"
#include "game/account/connection/SDKEventManager.h"
#include "game/core/BuildSetting.h"
#include "tests/AnsweringServer.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

struct AfterGuideTest : AccountFixture {
    // Guards asked, which the server's handler writes while the test reads it.
    std::mutex mutex;
    std::string asked;
    AnsweringServer server{[this](const AnsweringServer::Request& request) {
        std::lock_guard guard(mutex);
        asked += request.body + "\n";
        return std::string();
    }};
};

TEST_F(AfterGuideTest, TheChannelHearsOnceOfEachThingDone) {
    MainThread::ClaimForThisThread();
    BuildSetting::Set("ChannelLogUrl", server.url);
    // Sent before BeginAfterGuide, so it must never show up at the server.
    SDKEventManager::SendAfterGuide(44011);
    for (int draw = 0; draw < 2; draw++) {
        SDKEventManager::BeginAfterGuide();
        for (int event : {44012, 44013}) SDKEventManager::SendAfterGuide(event);
    }
    LogManager::Post(server.url, {{"last", "1"}});  // they go out in order
    auto hasEnded = [&] {
        // Work queued for the main thread runs only when drained, so the wait has to keep
        // draining.
        MainThread::Drain();
        std::lock_guard guard(mutex);
        return asked.find("last") != asked.npos;
    };
    while (!hasEnded()) usleep(1000);
    EXPECT_EQ(asked.find("44011"), asked.npos);
    for (const char* event : {"44012", "44013"}) {
        const size_t first = asked.find(event);
        ASSERT_NE(first, asked.npos);
        // Looks again from just behind the first hit; a second hit would mean the event was sent
        // twice.
        EXPECT_EQ(asked.find(event, first + 1), asked.npos);
    }
}

}  // namespace
