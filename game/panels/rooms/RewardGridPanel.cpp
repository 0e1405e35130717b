#include "game/panels/rooms/RewardGridPanel.h"

#include "game/account/money/Prices.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/RunRewards.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

void RewardGridPanel::Show(const std::string& gameTypeMap) {
    struct Reward {
        int moneyType;
        std::string range;
    };
    std::vector<Reward> rewards;
    auto add = [&](int moneyType, const std::vector<std::string>& texts) {
        if (!texts.empty()) rewards.push_back({moneyType, Utils::GetTranslationSafely(texts[0])});
    };
    if (const auto* row = GameTypeRewardIntroduceConfig::Instance->TryGet(gameTypeMap)) {
        add(0, row->Diamond);
        add(5, row->Exp);
        add(2, row->Star);
        add(6, row->Certificate);
        add(4, row->Crystal);
    }
    rewardItem.Fill(rewards, [](RewardItem& item, const Reward& reward, int) {
        UIUtils::SetMoneySpriteNew(*item.iconImg, reward.moneyType);
        UIUtils::SetMoneyTextNameAndColorNew(*item.NameText, reward.moneyType);
        item.RangeText->text = reward.range;
        if (const auto* material = MaterialConfig::Instance->TryGet(reward.moneyType)) {
            UIUtils::FastSetTipsBtn(*item.Root()->GetComponent<Widget>(), material->Introduction_TxLocalize,
                                    material->Name_TxLocalize);
        }
    });
}

}  // namespace vobrk
