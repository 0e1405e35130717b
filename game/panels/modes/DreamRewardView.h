#pragma once
#include "engine/ui/RecyclingRows.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/modes/DreamLadder.h"

namespace vobrk {

// What each layer of the echo dream gives once, and the next one that gives much.
class DreamRewardView : public Elements {
public:
    struct RewardItem : Elements {
        EL(Label, layerNum);
        RewardRow reward{*this, "reward"};
        EL(Button, btnReward);
        EL(Image, hasReward);
        EL(Label, noFinishReward);
    };
    EL(Image, bigReward);
    EL(Label, bigLayerNum);
    RewardRow bigRewardItem{*this, "bigRewardItem"};
    RecyclingRows<RewardItem> rewardScrollView{*this, "rewardScrollView", "RewardItem"};
    EL(Button, btnRewardClose);

    void Init();
    void Open(const DreamLadder& ladder);  // at the first one that can be taken, or that is still to come
    void Show(const DreamLadder& ladder);
    void Claim();  // all that waits
    bool IsClaiming() const { return bool(claim); }

private:
    void ShowBigReward(int layer);

    Awaited claim;
};

}  // namespace vobrk
