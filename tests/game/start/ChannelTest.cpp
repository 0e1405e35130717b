#include "engine/base/Kept.h"
#include "game/boot/FrameRateManager.h"
#include "game/config/tables/GiftPacks.h"
#include "game/start/channel/KpSDKManager.h"
#include "tests/game/account/AccountFixture.h"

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
        for (std::string event :
             {"OnBuySucces", "OnBuyFail", "OnLoadADFail", "OnWatchSucces", "OnPlayADFial"})
            Hear("GameEvent" + event, Listener<>([this, event] { told += event + " "; }));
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
