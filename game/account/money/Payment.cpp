#include "game/account/money/Payment.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Rewards.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/GiftPacks.h"
#include "game/core/BuildSetting.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

using Utils::GetTranslationSafely;

constexpr int vouchers = static_cast<int>(MoneyType::Vouchers);
constexpr double longestSilence = 62;  // seconds

void ReportMessage(const char* message, const std::string& text) {
    LogManager::LogEventToServer(60001, {"0", message, QuillonNetwork::player().UserId, text});
}

template <class Request>
void SendOrder(Request request, const char* name, const Payment::Order& order) {
    Send(request);
    ReportMessage(name, Text("giftPackID:{0},buyNum:{1}", order.giftPackID, order.buyNum));
}

int PriceOf(int giftPackID) {
    const auto* row = GiftpackConfig::Instance->TryGet(giftPackID);
    return row ? row->Price : 0;
}

// Accounts that were made on one kind of phone pay there.
bool PayDeviceCheck() {
#ifdef __ANDROID__
    return true;
#else
    constexpr int android = 1;
    return UserDataManager::Instance()->registerDeviceType != android;
#endif
}

}  // namespace

struct PaymentAnswers {
    static void Hear() {
        using Event = EventName::GameEvent;
        Answers::OnAny<S2C_PlaceAnOrder>([](auto&, auto& reply) { Payment::Instance()->OnOrder(reply); });
        Answers::OnAny<S2C_PaymentSuccessful>([](auto&, auto& reply) { Payment::Instance()->OnPaid(reply); });
        auto& events = EventDispatcher::Instance();
        events.AddListener(Event::OnBuySucces, Listener<>([] { Payment::Instance()->PaySuccess(); }));
        events.AddListener(Event::OnBuyFail, Listener<>([] { Payment::Instance()->PayFail(); }));
    }
};
static const Answers::Hearer registered(&PaymentAnswers::Hear);

int Payment::Vouchers(int giftPackID, int buyNum) { return PriceOf(giftPackID) / 100 * buyNum; }
bool Payment::TakesMoney() { return SDKController::SDKManager && SDKController::SDKManager->TakesMoney(); }

void Payment::CallPayment(Order newOrder) {
    const int cost = Vouchers(newOrder.giftPackID, newOrder.buyNum);
    const int missing = cost - Utils::GetMoneyNum(vouchers);
    if (IsBuying()) {
        UIPanelManager::ShowToast(GetTranslationSafely("存在正在进行中的订单"));
    } else if (missing <= 0) {
        return UINotificationUtil::ShowBaseConfirmNotification(
            vouchers, cost, [newOrder] { Instance()->Exchange(newOrder); }, newOrder.onFail);
    } else if (!TakesMoney()) {
        Answers::Warn(Utils::FormatTerm("代金券还差", missing));
    } else if (!PayDeviceCheck()) {
        UIPanelManager::ShowToast(GetTranslationSafely("PayDeviceError"));
    } else {
        Begin(std::move(newOrder));
        C2S_PlaceAnOrder request;
        request.gifpackID = order.giftPackID;
        request.gifpackNum = order.buyNum;
        return SendOrder(request, "C2S_PlaceAnOrder", order);
    }
    if (newOrder.onFail) newOrder.onFail();
}

void Payment::Begin(Order newOrder) {
    order = std::move(newOrder);
    isExchange = false;
    givenUpAt = Clock::Seconds() + longestSilence;
}

// Another order may have begun while the player was asked.
void Payment::Exchange(Order newOrder) {
    if (IsBuying()) return CallPayment(std::move(newOrder));
    Begin(std::move(newOrder));
    isExchange = true;
    C2S_GiftVouchersExchange request;
    request.id = order.giftPackID;
    request.num = order.buyNum;
    SendOrder(request, "C2S_GiftVouchersExchange", order);
}

void Payment::OnOrder(const S2C_PlaceAnOrder& reply) {
    if (!IsBuying() || isExchange) return;  // given up: nobody wants to pay it any more
    if (reply.rtCode != ApiMessage::Success || !TakesMoney()) {
        UIPanelManager::ShowToast("请求订单失败");
        return PayFail();
    }
    orderNumber = reply.orderNumber;
    givenUpAt = Clock::Seconds() + longestSilence;
    SetDataParam record;
    record.roleId = QuillonNetwork::player().UserId;
    record.roleName = QuillonNetwork::playerName();
    if (record.roleName.empty()) record.roleName = UserDataManager::Instance()->Nickname;
    record.productId = std::to_string(order.giftPackID);
    record.productAmount = std::to_string(order.buyNum);
    record.totalCharge = std::to_string(PriceOf(order.giftPackID) * order.buyNum);
    record.cpOrderNo = orderNumber;
    record.asyncCallbackUrl = BuildSetting::Get("PaymentCallbackUrl");
    SDKController::SDKManager->SetData(record);
    SDKController::SDKManager->StartPay();
}

// The channel may report late, and more than once.
void Payment::PaySuccess() {
    if (orderNumber.empty()) return;
    if (IsBuying()) givenUpAt = Clock::Seconds() + longestSilence;
    AskWhetherPaid(1, 2, 30);
}

// It may have been paid all the same.
void Payment::PayFail() {
    if (!IsBuying()) return;
    givenUpAt = 0;
    AskWhetherPaid(2, 5, orderNumber.empty() ? 0 : 2);
    if (auto call = std::exchange(order.onFail, {})) call();
}

void Payment::AskWhetherPaid(double first, double interval, int times) {
    nextAskAt = Clock::Seconds() + first;
    askInterval = interval;
    asksLeft = times;
}

void Payment::Update() {
    const double now = Clock::Seconds();
    if (asksLeft > 0 && now >= nextAskAt) {
        asksLeft--;
        nextAskAt = now + askInterval;
        C2S_PaymentSuccessful request;
        request.orderNumber = orderNumber;
        request.type = order.shippingType;
        Send(request);
    }
    if (IsBuying() && now >= givenUpAt) PayFail();
}

// Each order's goods come once, whenever that is: a repeated answer has none.
void Payment::OnPaid(const S2C_PaymentSuccessful& reply) {
    ReportMessage("S2C_PaymentSuccessful",
                  Text("giftPackID{0},rtCode:{1}", order.giftPackID, int{reply.rtCode}));
    if (reply.rtCode != ApiMessage::Success) {
        constexpr int notPaid = 4043;  // said of orders only, also of one before this exchange
        if (!IsBuying() || !isExchange || reply.rtCode == notPaid) return;
        UIPanelManager::ShowToast(Utils::GetApiMessageTranslation(reply.rtCode));
        return PayFail();
    }
    Report(reply);
    UIUtils::NewOpenBox(0, reply.typeArray, reply.configArray, reply.numArray);
    if (!reply.giftpackArray.empty()) {
        UserDataManager& user = *UserDataManager::Instance();
        user.giftPackArray = reply.giftpackArray;
        user.giftPacksToldAt = Clock::Seconds();
    }
    asksLeft = 0;
    givenUpAt = 0;
    orderNumber.clear();
    const Order paid = std::exchange(order, {});
    if (paid.onPaid) paid.onPaid(reply);
}

void Payment::Report(const S2C_PaymentSuccessful& reply) const {
    const auto* row = GiftpackConfig::Instance->TryGet(order.giftPackID);
    if (!row) return;
    const UserDataManager& user = *UserDataManager::Instance();
    const auto spent = std::ranges::find(reply.typeArray, vouchers) - reply.typeArray.begin();
    const bool isExchanged = spent < std::ssize(reply.typeArray);
    const std::string pack = std::to_string(order.giftPackID);
    const int64_t age = (Clock::UnixMilliseconds() / 1000 - user.createAccountTime) / 86400 + 1;  // days
    LogManager::LogEventToServer(
        20001,
        {"0", isExchanged ? "3" : "2", pack, row->GiftName, std::to_string(row->Price * order.buyNum),
         std::to_string(user.createAccountTime), std::to_string(age), "0", std::to_string(user.hunterLevel)});
    if (isExchanged && spent < std::ssize(reply.numArray))
        LogManager::LogEventToServer(50011,
                                     {"0", "0", std::to_string(std::abs(reply.numArray[spent])), pack});
}

}  // namespace vobrk
