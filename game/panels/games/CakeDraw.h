#pragma once
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/PriceButton.h"
#include "game/protocol/messages/AnniversaryMessages.h"

namespace vobrk::CakeDraw {

// A button that draws once or five times in the anniversary's lottery.
inline void Prepare(PriceButton& button, int times) {
    const std::vector<int>& price = BaseSettingConfig::Instance->Get("AnniversaryLotteryNum")->Value3;
    button.Buys<S2C_GetAnniversaryLotteryReward>([times] {
        C2S_GetAnniversaryLotteryReward request;
        request.type = times > 1;
        return std::optional(request);
    });
    button.Show(price.at(0), price.at(1) * times,
                Utils::GetTranslationSafely(times > 1 ? "抽五次" : "抽一次"));
}

}  // namespace vobrk::CakeDraw
