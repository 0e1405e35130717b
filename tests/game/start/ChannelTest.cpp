#include <thread>

#include "engine/base/Kept.h"
#include "engine/base/MainThread.h"
#include "engine/platform/Signature.h"
#include "engine/platform/WebSender.h"
#include "game/account/money/Payment.h"
#include "game/boot/FrameRateManager.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/BuildSetting.h"
#include "game/core/EventName.h"
#include "game/start/channel/KpSDKManager.h"
#include "service/PaymentReports.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

struct AskedDevice : IChannelDevice {
    explicit AskedDevice(std::vector<std::string>& asked) : asked(asked) {}
    void Call(std::string_view method, const std::vector<std::string>& arguments) override {
        asked.push_back(std::string(method));
        for (auto& argument : arguments) asked.back() += " " + argument;
    }
    std::vector<std::string>& asked;
};

class ChannelTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        KpSDKManager::InitSDK(std::make_unique<AskedDevice>(asked));
        sdk = dynamic_cast<KpSDKManager*>(SDKController::SDKManager.Get());
        asked.clear();
        using Event = EventName::GameEvent;
        for (std::string_view event : {Event::OnBuySucces, Event::OnBuyFail, Event::OnLoadADFail,
                                       Event::OnWatchSucces, Event::OnPlayADFial}) {
            const std::string name(event.substr(Event::BaseStr.size()));
            Hear(event, Listener<>([this, name] { told += name + " "; }));
        }
    }
    std::vector<std::string> asked;
    std::string told;
    KpSDKManager* sdk = nullptr;
};

TEST_F(ChannelTest, OrdersAndRolesAreWrittenAsTheChannelWantsThem) {
    LoadRows<GiftpackConfig>({{{"ID", "7"}, {"GiftName", "新手\"礼包"}}});
    sdk->StartPay();
    sdk->Blind(ISDK::roleLogin);
    EXPECT_TRUE(asked.empty());  // nobody has said for whom or what
    SetDataParam order;
    order.roleId = "u1";
    order.productId = "7";
    order.totalCharge = "600";
    sdk->SetData(order);
    sdk->StartPay();
    sdk->Blind(ISDK::createRole);
    EXPECT_THAT(
        asked,
        ElementsAre(R"(buy {"cpOrderNo":"1","totalCharge":"600","productId":"7","productName":"新手\"礼包",)"
                    R"("productAmount":"1","productDesc":"1","roleId":"u1","roleName":"1","roleLevel":"1",)"
                    R"("vipLevel":"1","serverId":"1","serverName":"1","unionName":"1","balance":"1",)"
                    R"("asyncCallbackUrl":"","extend":""} BuyCallBack)",
                    R"(postEvent createRole {"server_id":"1","server_name":"1","role_id":"u1",)"
                    R"("role_name":"1","role_level":"1","balance":"1"})"));
}

TEST_F(ChannelTest, AnswersBecomeEventsAndNonsenseNothing) {
    sdk->Receive("BuyCallBack", R"({"code":0})");
    sdk->Receive("BuyCallBack", R"({"code":"102"})");
    sdk->Receive("ShowADCallBack", R"({"code":201})");  // closed: nothing was being bought
    sdk->Receive("ShowADCallBack", R"({"code":-1})");
    sdk->Receive("LoadADCallBack", R"({"code":-1})");
    for (const char* nonsense : {"", "{", "[]", "{}", R"({"code":"x"})", R"({"code":null})"})
        sdk->Receive("BuyCallBack", nonsense);
    sdk->Receive("OnDestroy", R"({"code":0})");
    EXPECT_EQ(told, "OnBuySucces OnBuyFail OnPlayADFial OnLoadADFail ");

    // A reward waits for the server that gives it.
    sdk->Receive("ShowADCallBack", R"({"code":204})");
    hand.Wait(0.2);
    EXPECT_EQ(told.find("OnWatchSucces"), std::string::npos);
    peer->State = ClientState::JoinedLobby;
    peer->isSecure = true;
    hand.Wait(0.2);
    EXPECT_NE(told.find("OnWatchSucces"), std::string::npos);
}

TEST_F(ChannelTest, APlayerWhoClosesAnAdvertisementEarlyCanTryAgain) {
    peer->State = ClientState::JoinedLobby;
    peer->isSecure = true;
    for (bool isWatched : {false, true}) {
        told.clear();
        sdk->OpenMoment();
        if (isWatched) sdk->Receive("ShowADCallBack", R"({"code":204})");
        sdk->Receive("ShowADCallBack", R"({"code":201})");
        hand.Wait(1.5);
        EXPECT_EQ(told, isWatched ? "OnWatchSucces " : "OnPlayADFial ");
    }
}

// A channel that takes money, and its server, which says so.
struct PaidOrderTest : ServedTest {
    struct Device : IChannelDevice {
        explicit Device(std::string& order) : order(order) {}
        void Call(std::string_view method, const std::vector<std::string>& arguments) override {
            if (method == "buy") order = arguments.at(0);
        }
        std::string& order;
    };
    std::string Told(const std::string& field) const {
        const size_t start = order.find("\"" + field + "\":\"") + field.size() + 4;
        return order.substr(start, order.find('"', start) - start);
    }
    int Report(const std::string& number, const std::string& amount, const std::string& secret) {
        const std::string text = "order=" + number + "&amount=" + amount;
        std::optional<WebAnswer> answer;
        WebSender::Default().Send({Told("asyncCallbackUrl"), text + "&sign=" + SignatureOf(text, secret), {}},
                                  [&](const WebAnswer& it) { answer = it; });
        while (!answer) {
            reports.Settle(service);
            MainThread::Drain();
            std::this_thread::yield();
        }
        EXPECT_FALSE(answer->body.empty()) << "it says why";
        return answer->status;
    }

    std::string order;
    PaymentReports reports{"secret"};
    WebServer web{
        {.content = "content", .takePayment = [this](auto& report) { return reports.Take(report); }}};
};

TEST_F(PaidOrderTest, IsDeliveredOnceTheChannelsServerHasSignedForIt) {
    constexpr int crystal = 4, crystals = 60;
    Enter();
    BuildSetting::Set("PaymentCallbackUrl", web.Address() + "/payment");
    KpSDKManager::InitSDK(std::make_unique<Device>(order));
    const int before = Balance(crystal);
    Payment::Instance()->CallPayment({.giftPackID = 1000004});
    hand.Wait(0.5);
    const std::string number = Told("cpOrderNo"), price = Told("totalCharge");
    EXPECT_EQ(price, "300");
    EXPECT_EQ(Report(number, price, "guessed"), 403);
    EXPECT_EQ(Report(number, "299", "secret"), 409);
    EXPECT_EQ(Report("another", price, "secret"), 404);
    EXPECT_EQ(Report(number, "1e9", "secret"), 400);
    dynamic_cast<KpSDKManager&>(*SDKController::SDKManager).Receive("BuyCallBack", R"({"code":0})");
    hand.Wait(4);
    EXPECT_EQ(Balance(crystal), before) << "only the game says so";

    for (int i = 0; i < 2; i++) EXPECT_EQ(Report(number, price, "secret"), 200);
    hand.Wait(4);
    EXPECT_EQ(Balance(crystal), before + crystals);
    EXPECT_EQ(Report(number, price, "secret"), 200);
    hand.Wait(10);
    EXPECT_EQ(Balance(crystal), before + crystals);
    EXPECT_EQ(PaymentReports("").Take("order=1&amount=1&sign=" + SignatureOf("order=1&amount=1", "")).status,
              403)
        << "without a secret anybody could sign";
}

TEST(FrameRateTest, FitsTheDisplay) {
    auto rate = [](float refreshRate, int memory = 4000) {
        return FrameRateManager::CalculateOptimalFrameRate(refreshRate, memory);
    };
    EXPECT_EQ(rate(60), 60);
    EXPECT_EQ(rate(120), 60);
    EXPECT_EQ(rate(144), 60);
    EXPECT_EQ(rate(30), 30);
    EXPECT_EQ(rate(0), 60);
    EXPECT_EQ(rate(89.9f), 60);
    EXPECT_EQ(rate(90), 45);
    EXPECT_EQ(rate(90.00001f, 4001), 90);
}

}  // namespace
