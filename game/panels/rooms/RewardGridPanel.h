#pragma once
#include <string>

#include "engine/ui/Elements.h"

namespace vobrk {

// The currencies that a kind of run gives, and how much of each.
class RewardGridPanel : public Elements {
public:
    void Show(const std::string& gameTypeMap);  // a key of GameTypeRewardIntroduceConfig

private:
    struct RewardItem : Elements {
        EL(Image, iconImg);
        EL(Label, NameText);
        EL(Label, RangeText);
    };
    Rows<RewardItem> rewardItem{*this, "rewardItem"};
};

}  // namespace vobrk
