#include "engine/base/Text.h"
#include "engine/ui/Animate.h"
#include "game/core/AudioClipManager.h"
#include "game/panels/games/CakeDraw.h"
#include "game/panels/kit/RewardRow.h"
#include "game/ui/PanelClass.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

// The cake bursts in a flash of light, and the prizes appear. The account already has them.
class AnniversaryRewardAnimNotification : public BaseUIPanel {
public:
    struct RewardItem : Elements {
        EL(Box, animObj);
        EL(Image, effect);
        Group<UIGoodsItem> uigoodsItem{*this, "uigoodsItem"};
        EL(Box, FadeObj);
        EL(Label, nameTxt);
        EL(Label, rarityTxt);
    };
    EL(Button, btn);
    EL(Image, cakeAnim);
    EL(Image, fireworkEffect);
    Rows<RewardItem> rewardItem{*this, "rewardItem"};
    Group<PriceButton> drawBtn{*this, "drawBtn"};

    void ShowWithParams(const S2C_OpenBox& rewardData, bool isDontPlayOpenTreasureAnimation) {
        Show();
        rewardItem.Fill(RewardsOf(rewardData.typeArray, rewardData.configArray, rewardData.numArray),
                        [](RewardItem& item, const Reward& reward, int) { ShowReward(item, reward); });
        Play(isDontPlayOpenTreasureAnimation);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        btn->AddClick([this] { Hide(); });
        CakeDraw::Prepare(*drawBtn, 5);
    }
    void OnHide() override {
        if (steps) steps->Kill();
        BaseUIPanel::OnHide();
    }

private:
    static void ShowReward(RewardItem& item, const Reward& reward) {
        constexpr int epic = 3;
        const int rarity = UIUtils::GetMaterialRarity(reward.type, reward.config);
        item.uigoodsItem->InitGoodsItem({reward.type, reward.config, reward.num});
        UIUtils::SetItemName(reward.config, reward.type, *item.nameTxt, false);
        item.rarityTxt->text = UIUtils::GetGameItemColorStr(rarity);
        item.rarityTxt->textColor = UIUtils::GetGameItemColor(rarity);
        item.effect->SetActive(rarity >= epic);
        item.effect->color = UIUtils::GetGameItemColor(rarity);
        item.animObj.Object()->localScale = {0, 0};
        item.FadeObj->alpha = 0;
    }

    void Play(bool isShort) {
        if (steps) steps->Kill();
        steps = Tween::Sequence(this);
        cakeAnim->SetActive(!isShort);
        fireworkEffect->SetActive(!isShort);
        cakeAnim->alpha = 1;
        fireworkEffect->alpha = 0;
        if (!isShort) Burst();
        const float open = isShort ? 0.2f : 1.0f, grows = 0.5f;
        for (int i = 0; i < rewardItem.Count(); i++) {
            SceneObject& cell = *rewardItem[i].animObj.Object();
            const float at = open + 0.08f * static_cast<float>(i);
            steps->Insert(at, Animate::Scale(cell, {1.1f, 1.1f}, grows));
            steps->Insert(at + grows, Animate::Scale(cell, {1, 1}, 0.3f));
            steps->Insert(at + grows, Animate::Fade(*rewardItem[i].FadeObj.Object(), 1, 0.3f));
        }
    }
    // The cake trembles, bursts and disappears.
    void Burst() {
        SceneObject &cake = *cakeAnim.Object(), &light = *fireworkEffect.Object();
        light.localScale = {0.3f, 0.3f};
        steps->Insert(0, Animate::ShakeRotation(cake, 4, 0.8f));
        steps->Insert(0.2f, Animate::Fade(light, 1, 0.6f));
        steps->Insert(0.2f, Animate::Scale(light, {1.4f, 1.4f}, 1.2f));
        steps->Insert(0.9f, Animate::Fade(cake, 0, 0.4f));
        steps->Insert(1.6f, Animate::Fade(light, 0.35f, 0.6f));
        AudioClipManager::PlayEffectSound("UI/rewardFireworks");
    }

    TweenPtr steps;
};

static const auto registered = PanelClass<AnniversaryRewardAnimNotification>().Sample(S2C_OpenBox(), false);

}  // namespace vobrk
