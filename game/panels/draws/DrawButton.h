#pragma once
#include "game/panels/kit/PriceButton.h"
#include "game/protocol/messages/CardMessages.h"

namespace vobrk {

// Draws cards from a pool, once or ten times. If the pool has several prices, the last one that the account
// can pay counts. If the pool changes after the player was asked, nothing is drawn.
//     Group<DrawButton> tenbtn{*this, "tenbtn"};
//     tenbtn->Show(pool, 10);  // and again whenever balances change
class DrawButton : public PriceButton {
public:
    void Show(const std::string& newPool, int newNum);
    void DrawAtOnce();  // without asking, for lessons
    void ReportPrice(const S2C_RandomCardPool& reply);

    std::function<bool()> isBusy;  // another button waits for its cards
    bool isAgain = false;          // asks only if the currency isn't that of the last draw

private:
    bool Choose();  // chooses the price; false: none can be paid
    std::optional<C2S_RandomCardPool> Request(const std::string& asked);

    std::string pool;
    int num = 0, costIndex = 0;
    Price price;
    std::optional<Price> paid;  // the price of the request that waits for its answer
};

}  // namespace vobrk
