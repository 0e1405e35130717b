#include "game/panels/draws/DrawButton.h"

#include "engine/base/Kept.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/CardPools.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

Kept<std::optional<int>> moneyOfLast{Lifetime::Login};

}  // namespace

void DrawButton::Show(const std::string& newPool, int newNum) {
    pool = newPool;
    num = newNum;
    Choose();
    const auto& row = *NewCardPoolConfig::Instance->Get(pool);
    PriceButton::Show(price.moneyType, price.num,
                      Utils::FormatTerm("从{0}召唤{1}次", row.Translate(row.Name_TxLocalize), num));
    asks = !isAgain || price.moneyType != *moneyOfLast;
    Buys<S2C_RandomCardPool>([this, asked = pool] { return Request(asked); });
}

bool DrawButton::Choose() {
    const auto& row = *NewCardPoolConfig::Instance->Get(pool);
    const auto& types = num == 1 ? row.SingleCostType : row.TenCostType;
    const auto& nums = num == 1 ? row.SingleCostNum : row.TenCostNum;
    for (costIndex = static_cast<int>(std::min(types.size(), nums.size())) - 1; costIndex >= 0; costIndex--) {
        const auto place = static_cast<size_t>(costIndex);
        price = {types[place], nums[place]};
        if (Utils::IsMoneyEnough(price.moneyType, price.num)) return true;
    }
    return false;
}

std::optional<C2S_RandomCardPool> DrawButton::Request(const std::string& asked) {
    if (asked != pool) Toast("该卡池已结束");
    if (asked != pool || costIndex < 0 || (isBusy && isBusy())) return std::nullopt;
    C2S_RandomCardPool request;
    request.newCardPoolConfig = pool;
    request.num = num;
    request.costIndex = costIndex;
    paid = price;
    return request;
}

void DrawButton::DrawAtOnce() {
    if (!Choose()) return;
    if (const auto request = Request(pool)) Buy<S2C_RandomCardPool>(*request);
}

void DrawButton::ReportPrice(const S2C_RandomCardPool& reply) {
    const auto spent = std::exchange(paid, {});
    if (!spent || reply.rtCode != ApiMessage::Success) return;
    *moneyOfLast = spent->moneyType;
    const std::string amount = std::to_string(spent->num);
    if (spent->moneyType == static_cast<int>(MoneyType::NewYearMoney))
        LogManager::LogEventToServer(50004, {"0", "2", amount});
    if (spent->moneyType == static_cast<int>(MoneyType::MagicSealScroll))
        LogManager::LogEventToServer(50012, {"0", amount});
}

}  // namespace vobrk
