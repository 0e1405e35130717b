#include "game/account/connection/LogManager.h"

#include "engine/base/Clock.h"
#include "engine/base/MainThread.h"
#include "game/account/connection/ServerTimeManager.h"
#include "game/core/BuildSetting.h"
#include "tests/AnsweringServer.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

class LogManagerTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        MainThread::ClaimForThisThread();
        BuildSetting::Set("LogServerUrl", server.url);
        BuildSetting::Set("ChannelId", "c9");
    }
    // All requests so far, once there are this many.
    std::vector<std::string> Arrived(size_t count) {
        while (true) {
            MainThread::Drain();
            usleep(1000);
            std::lock_guard guard(mutex);
            if (asked.size() >= count) return asked;
        }
    }
    std::mutex mutex;
    std::vector<std::string> asked;
    int refusals = 0;
    AnsweringServer server{[this](const AnsweringServer::Request& request) {
        std::lock_guard guard(mutex);
        asked.push_back(request.method + " " + request.path + " " + request.body);
        return std::string(refusals-- > 0 ? "404" : "");
    }};
};

TEST_F(LogManagerTest, ReportsGoOutInOrderWithNothingUnescapedAndOnceMoreWhenRefused) {
    refusals = 1;
    LogManager::LogEventToServer(20012, {"0", "2", "a&b=c ?"});
    LogManager::Post(server.url + "/v1.1/log", {{"app_id", "1"}, {"role_name", "林 1"}});
    EXPECT_THAT(
        Arrived(3),
        ElementsAre(
            "GET /_eventclick.gif?channelId=c9event=20012&uid=u1&value1=0&value2=2&value3=a%26b%3Dc%20%3F ",
            "POST /v1.1/log app_id=1&role_name=%E6%9E%97%201",
            "GET /_eventclick.gif?channelId=c9event=20012&uid=u1&value1=0&value2=2&value3=a%26b%3Dc%20%3F "));
}

TEST_F(LogManagerTest, AnErrorIsReportedOnceUntilAnotherComes) {
    for (const char* error : {"a", "a", "b", "a"})
        LogManager::LogMessageReceivedThreaded(Log::Level::Error, error);
    LogManager::LogMessageReceivedThreaded(Log::Level::Warning, "w");
    EXPECT_EQ(Arrived(3).size(), 3u);
    EXPECT_EQ(asked[1], "GET /_eventclick.gif?channelId=c9event=1&uid=u1&value1=b%7C%7CDriver%7C0&value2= ");
}

TEST_F(LogManagerTest, TheServersClockGoesOnFromItsAnswer) {
    const Clock::Lead clockStands;
    ServerTimeManager clock;
    EXPECT_EQ(clock.curServerTime(), 0);
    clock.CheckServerTime();
    S2C_TimeCheck reply;
    peer->State = ClientState::JoinedLobby;
    clock.CheckServerTime();
    reply.cTime = peer->Sent<C2S_TimeCheck>().back().cTime - 200;  // was 200 ms under way
    reply.sTime = 5000;
    Receive(reply);
    EXPECT_NEAR(clock.curServerTime(), 5100, 1);

    reply.cTime -= 400;  // another one took longer, which says less
    Receive(reply);
    EXPECT_NEAR(clock.curServerTime(), 5100, 1);
    reply.sTime = 60'000;  // the device has slept
    Receive(reply);
    EXPECT_NEAR(clock.curServerTime(), 60'300, 1);
}

}  // namespace
