#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/base/Text.h"
#include "engine/ui/Animate.h"
#include "engine/ui/Slider.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Anniversary.h"
#include "game/config/tables/Settings.h"
#include "game/core/TextUtils.h"
#include "game/panels/games/CakeDraw.h"
#include "game/panels/kit/Awaited.h"
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/RewardRow.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// The anniversary's lottery. Each draw also brings gems, which move a pointer round a cake. After a full
// round the player can take the cake.
class AnniversaryLotteryNotification : public BaseSubPanel {
public:
    EL(Image, bg);
    EL(Countdown, timeText);
    RewardRow item{*this, "item"};  // what can be won
    EL(Box, pointRect);
    EL(Button, cakeBtn);
    EL(Image, crystalEffect);
    EL(Slider, fillImg);
    EL(Label, progressTxt);
    EL(Label, anniverExchangeTxt);
    EL(Label, anniverGiftTxt);
    EL(Button, storeBtn);
    EL(Button, skipBtn);
    EL(Image, checkImg);
    Group<PriceButton> oneBtn{*this, "oneBtn"};
    Group<PriceButton> fiveBtn{*this, "fiveBtn"};

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        bg->SetSprite(BaseSettingConfig::Instance->Get("AnniversaryBackground")->Value2.at(0));
        ShowPrizes();
        CakeDraw::Prepare(*oneBtn, 1);
        CakeDraw::Prepare(*fiveBtn, 5);
        checkImg->SetActive(isSkip);
        skipBtn->AddClick([this] {
            isSkip = !isSkip;
            checkImg->SetActive(isSkip);
        });
        storeBtn->AddClick([] { UIPanelManager::ShowPanel("AnniversaryRewardNotification"); });
        cakeBtn->AddClick([this] { TakeCake(); });
        OnReply<S2C_GetAnniversaryLotteryReward>([this](const S2C_GetAnniversaryLotteryReward& reply) {
            if (reply.rtCode != ApiMessage::Success) return;
            SetProgressValue(true);
            UIPanelManager::ShowPanel("AnniversaryRewardAnimNotification", reply.itemData, isSkip);
        });
        OnReply<S2C_AnniversaryCakeInfoData>(
            [this](const S2C_AnniversaryCakeInfoData&) { SetProgressValue(true); });
    }
    void OnShow() override {
        BaseSubPanel::OnShow();
        timeText->SetEnd(UserDataManager::Instance()->anniversaryEnd);
        SetProgressValue(false);
    }

private:
    static int Gems() {
        return UserDataManager::Instance()->anniversaryInfoData.anniversaryCakeInfoData.curNum;
    }
    static const std::vector<int>& Exchange() {  // gems for the cake, gems of a draw, the cake's box
        return BaseSettingConfig::Instance->Get("AnniversaryCrystalExchange")->Value3;
    }

    void ShowPrizes() {
        std::vector<Reward> prizes;
        for (int id : AnniversaryPoolConfig::Instance->rowList()[0].AnniversaryRewardID) {
            const auto& row = *AnniversaryRewardConfig::Instance->Get(id);
            prizes.push_back({row.ForUIType, row.ForUIConfig, row.ForUINum});
        }
        item.Show(prizes);
    }
    void SetProgressValue(bool moves) {
        const int needed = std::max(1, Exchange().at(0));
        const float share = std::min(1.0f, static_cast<float>(Gems()) / static_cast<float>(needed));
        crystalEffect->SetActive(Gems() >= needed);
        fillImg->SetValue(share);
        progressTxt->text = Text("{0}/{1}", Gems(), needed);
        Animate::Rotate(*pointRect.Object(), -360 * share, moves ? 0.8f : 0);
        anniverExchangeTxt->text = Utils::FormatTerm("CrystalNum", Exchange().at(1));
        anniverGiftTxt->text = Utils::FormatTerm("FireworkTimeGet", needed);
    }
    void TakeCake() {
        if (Gems() >= Exchange().at(0))
            return cake.Ask<S2C_AnniversaryCakeInfoData>(C2S_AnniversaryCakeInfoData());
        Toast("NoneCrystalEnough");
    }

    bool isSkip = false;
    Awaited cake;
};

static const Kinds<Component>::Of<AnniversaryLotteryNotification> registered;

}  // namespace vobrk
