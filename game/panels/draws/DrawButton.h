#pragma once
#include "game/panels/kit/PriceButton.h"
#include "game/protocol/messages/CardMessages.h"

namespace vobrk {

// Draws cards from a pool, once or ten times. Of the pool's prices it takes the last one that can be paid.
// Its question names the pool, and only that is drawn from.
//     Group<DrawButton> tenbtn{*this, "tenbtn"};
//     tenbtn->Show(pool, 10);  // and again whenever balances change
class DrawButton : public PriceButton {
public:
    void Show(const std::string& newPool, int newNum);
    void DrawAtOnce();  // for the guide, who doesn't ask
    void ReportPrice(const S2C_RandomCardPool& reply);

    std::function<bool()> isBusy;  // another one waits for its cards
    bool isAgain = false;          // asks only before it takes other money than the last draw did

private:
    bool Choose();  // a price; false: none can be paid
    std::optional<C2S_RandomCardPool> Request(const std::string& asked);

    std::string pool;
    int num = 0, costIndex = 0;
    Price price;
    std::optional<Price> paid;  // with the request that waits
};

}  // namespace vobrk
