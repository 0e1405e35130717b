#include <algorithm>

#include "game/account/SeasonPasses.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/PriceButton.h"
#include "game/panels/kit/RewardTrack.h"
#include "game/panels/season/SeasonSystemUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"

namespace vobrk {

// Sells levels of a pass whose time is over, and shows their rewards.
class SeasonBattlePassBuyLevelNotification : public BaseUIPanel {
public:
    EL(Label, tips);
    RewardRow reward{*this, "reward"};
    EL(Label, levelsText);
    EL(Button, minusTenBtn);
    EL(Button, minusOneBtn);
    EL(Button, plusOneBtn);
    EL(Button, plusTenBtn);
    Group<PriceButton> buyBtn{*this, "buyBtn"};

    void ShowWithParams(int battleId) {
        pass = battleId;
        Show();
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        minusTenBtn->SetClick([this] { Choose(count - 10); });
        minusOneBtn->SetClick([this] { Choose(count - 1); });
        plusOneBtn->SetClick([this] { Choose(count + 1); });
        plusTenBtn->SetClick([this] { Choose(count + 10); });
        buyBtn->asks = false;
        buyBtn->Buys<S2C_SeasonBattlePass>([this]() -> std::optional<C2S_SeasonBattlePassBuyLevel> {
            if (Left() < 1) {
                Toast("请选择购买所需等级");
                return {};
            }
            isBuying = true;
            return SeasonPasses::BuyLevels(pass, count);
        });
        OnReply<S2C_SeasonBattlePass>([this](const S2C_SeasonBattlePass& reply) {
            if (!std::exchange(isBuying, false)) return Choose(count);
            if (reply.rtCode == ApiMessage::Success) return Hide();
            Toast("购买失败");
        });
        OnReply<S2C_Login>([this](const S2C_Login&) { Choose(count); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        isBuying = false;
        count = 1;
        ShowLevels();
    }

private:
    int Reached() const { return SeasonSystemUtils::GetBattlePassDataById(pass).battlePassLevel; }
    int Left() const { return SeasonSystemUtils::GetBattlePassMaxLevelById(pass) - Reached(); }

    void Choose(int newCount) {
        if (newCount > Left()) Toast("战令等级已满，无法继续购买");
        count = std::clamp(newCount, 1, std::max(1, Left()));
        ShowLevels();
    }
    void ShowLevels() {
        tips->text = Utils::FormatTerm("购买后升到级", Reached() + count);
        levelsText->text = Utils::FormatTerm("购买多少级", count);
        const bool isBought = SeasonSystemUtils::GetBattlePassDataById(pass).battlePassBuyType != 0;
        std::vector<Reward> all;
        auto add = [&](const std::vector<Reward>& more) { all.insert(all.end(), more.begin(), more.end()); };
        for (const auto* row : SeasonSystemUtils::GetBattlePassRewardRowsById(pass)) {
            if (row->level <= Reached() || row->level > Reached() + count) continue;
            add(RewardsOf(row->BaseType, row->BaseConfig, row->BaseNum));
            if (isBought) add(RewardsOf(row->PayType, row->PayConfig, row->PayNum));
        }
        reward.Show(SumOf(all));
        if (const auto* row = SeasonBattlePassConfig::Instance->TryGet(pass))
            buyBtn->Show(row->LevelMaterialType, count * row->LevelMaterialPrice,
                         Utils::FormatTerm("WarTokenLevelUpTips_02", count, Reached() + count));
    }

    int pass = 0, count = 1;
    bool isBuying = false;
};

static const auto registered = PanelClass<SeasonBattlePassBuyLevelNotification>().Sample(1);

}  // namespace vobrk
