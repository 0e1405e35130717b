#pragma once
#include <functional>
#include <string>

#include "engine/world/Component.h"
#include "game/core/SingletonManager.h"
#include "game/protocol/messages/OrderMessages.h"

namespace vobrk {

// Buys gift packs, one order at a time for the whole game. Accounts pay with vouchers, which the game gives
// them; an order for money goes only to a channel that takes any. The account has what was bought before
// anybody is told of it.
class Payment : public Component {
public:
    static Payment* Instance() { return SingletonManager::GetInstance<Payment>(true); }

    struct Order {
        int giftPackID = 0;  // a key of GiftpackConfig
        int buyNum = 1;
        std::function<void(const S2C_PaymentSuccessful&)> onPaid = {};  // once, perhaps after onFail
        std::function<void()> onFail = {};  // refused, cancelled, or no answer for a minute
        int shippingType = 0;               // as C2S_PaymentSuccessful tells it
    };
    void CallPayment(Order newOrder);

    bool IsBuying() const { return givenUpAt > 0; }
    bool IsBuying(int giftPackID) const { return IsBuying() && order.giftPackID == giftPackID; }

    static int Vouchers(int giftPackID, int buyNum = 1);  // what it costs
    static bool TakesMoney();                             // the channel does

private:
    friend struct PaymentAnswers;
    void Update() override;
    void Begin(Order newOrder);
    void Exchange(Order newOrder);
    void OnOrder(const S2C_PlaceAnOrder& reply);
    void PaySuccess();
    void PayFail();
    void OnPaid(const S2C_PaymentSuccessful& reply);
    void Report(const S2C_PaymentSuccessful& reply) const;
    void AskWhetherPaid(double first, double interval, int times);

    Order order;              // the last one, until it is paid
    bool isExchange = false;  // for vouchers: its answer is final
    double givenUpAt = 0;     // by the clock; 0: nothing is being bought
    std::string orderNumber;  // not known to be paid; kept when the order is given up
    int asksLeft = 0;
    double nextAskAt = 0, askInterval = 0;
};

}  // namespace vobrk
