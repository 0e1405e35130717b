#pragma once
#include "engine/ui/RecyclingRows.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/modes/DreamLadder.h"

namespace vobrk {

// The rewards for each layer of the echo dream, which can be taken once, and the next big one.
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
    void Open(const DreamLadder& ladder);  // scrolls to the first that can be taken or reached next
    void Show(const DreamLadder& ladder);
    void Claim();  // claims all rewards that are ready
    bool IsClaiming() const { return bool(claim); }

private:
    void ShowBigReward(int layer);

    Awaited claim;
};

}  // namespace vobrk
