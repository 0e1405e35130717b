#include "game/panels/draws/RelicsDrawNotification.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/account/relics/RelicsUtils.h"
#include "game/config/DrawsAtOnce.h"
#include "game/config/tables/Settings.h"
#include "game/core/AudioClipManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/kit/MoneyUI.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

const PanelClass<RelicsDrawNotification> registered;

void FadeIn(Widget& group) {
    group.SetActive(true);
    group.alpha = 0;
    Animate::Fade(*group.Owner(), 1, 0.3f);
}

const RelicsPoolConfigRow* FirstOf(int parentPool) {
    const auto& rows = RelicsPoolConfig::Instance->rowList();
    const auto row = std::ranges::find(rows, parentPool, &RelicsPoolConfigRow::ParentPool);
    return row == rows.end() ? nullptr : &*row;
}

// The pool's pictures: first its icon, then the large one.
std::string SpriteOf(const RelicsPoolConfigRow& pool, size_t place) {
    const auto sprites = Split(pool.ParentPoolSprite, ';');
    return place < sprites.size() ? sprites[place] : "";
}

}  // namespace

void RelicsDrawNotification::Awake() {
    BaseUIPanel::Awake();
    milestoneSetting = BaseSettingConfig::Instance->Get("RelicsMilestone");
    for (int i = 0; i < rarityBtn.Count(); i++) rarityBtn[i].SetClick([this, i] { SelectRarity(i + 1); });
    poolBtn->SetClick([this] {
        ShowPools();
        FadeIn(*poolList);
        UserDataManager::Instance()->relicsPoolTips = 1;
    });
    poolListBackBtn->SetClick([this] { poolList->SetActive(false); });
    guaranteeBtn->SetClick([this] { UIPanelManager::ShowPanel("RelicsRulePanel", DrawID()); });
    collectionBtn->SetClick([] { UIPanelManager::ShowPanel("RelicsDrawCollectNotification"); });

    auto take = [this] { claim.Ask<S2C_OpenBox>(C2S_RelicsDrawScoreRewardGet()); };
    milestoneBtn->SetClick(
        [this, take] { drawInfo.score >= milestoneSetting->Value1 ? take() : FadeIn(*milestoneList); });
    milestoneListBtn->SetClick([this] { FadeIn(*milestoneList); });
    milestoneListBackBtn->SetClick([this] { milestoneList->SetActive(false); });
    milestoneItem.Fill(milestoneSetting->Value3,
                       [&](MilestoneItem& item, int, int) { item.receiveButton->SetClick(take); });

    singleDrawBtn->SetClick([this] { Draw(singleDrawNum); });
    multiDrawBtn->SetClick([this] { Draw(multiDrawNum); });
    drawMultipleBtn->SetClick([this] {
        drawMultiple = drawMultiple == 1 ? 2 : drawMultiple == 2 ? 5 : 1;
        UpdateDraw();
    });
    skipBtn->SetClick([this] { result->IsTurning() ? result->Skip() : ShowResult(); });
    result->closeResultBtn->SetClick([this] { ShowIdle(); });

    OnReply<S2C_RelicsDrawInfo>([this](const S2C_RelicsDrawInfo& info) { OnRelicsDrawInfo(info); });
    OnReply<S2C_RelicsDrawGet>([this](const S2C_RelicsDrawGet& reply) { OnDrawRelics(reply); });
    OnReply<S2C_RefreshPlayerData>([this](const S2C_RefreshPlayerData&) { UpdateDraw(); });
}

// Hiding the panel ends its animations, so it starts without any.
void RelicsDrawNotification::OnShow() {
    BaseUIPanel::OnShow();
    const auto& pools = RelicsPoolConfig::Instance->rowList();
    if (curParentPoolID == 0 && !pools.empty()) SelectPool(pools[0].ParentPool);
    if (curPoolRarity == 0) SelectRarity(1);
    ShowIdle();
    milestoneList->SetActive(false);
    poolList->SetActive(false);
    Send(C2S_RelicsDrawInfo());
}

void RelicsDrawNotification::OnHide() {
    if (light) light->Kill();
    result->Stop();
}

// --- The pool

int RelicsDrawNotification::Key() const {
    return milestoneSetting->Value5.at(static_cast<size_t>(curPoolRarity - 1));
}

void RelicsDrawNotification::SelectPool(int parentPool) {
    poolList->SetActive(false);
    const RelicsPoolConfigRow* pool = FirstOf(parentPool);
    if (!pool || parentPool == curParentPoolID) return;
    if (curParentPoolID != 0) AudioClipManager::PlayEffectSound("UI/summonCardShort");
    curParentPoolID = parentPool;
    curPoolIcon->SetSprite(SpriteOf(*pool, 0));
    poolView->SetSprite(SpriteOf(*pool, 1));
    curPoolNameText->text = Utils::GetTranslationSafely(pool->ParentPoolName);
    ShowPools();
    ShowBall();
}

void RelicsDrawNotification::ShowPools() {
    std::vector<int> pools;
    for (const auto& row : RelicsPoolConfig::Instance->rowList()) {
        if (row.ParentPool > 0 && std::ranges::count(pools, row.ParentPool) == 0)
            pools.push_back(row.ParentPool);
    }
    poolItem.Fill(pools, [this](RelicsPoolItem& item, int pool, int) {
        const auto [owned, total] = RelicsUtils::GetRelicsPoolCollectProgress(pool);
        const RelicsPoolConfigRow& row = *FirstOf(pool);
        const float percent = total == 0 ? 0 : static_cast<float>(owned) / static_cast<float>(total) * 100;
        item.poolSelectObj->SetActive(pool == curParentPoolID);
        item.poolIcon->SetSprite(SpriteOf(row, 0));
        item.poolNameText->text = Utils::GetTranslationSafely(row.ParentPoolName);
        item.poolProgressText->text =
            Utils::FormatTerm("收集进度2", static_cast<int>(std::nearbyint(percent)));
        item.SetClick([this, pool] { SelectPool(pool); });
    });
    const auto [owned, total] = RelicsUtils::GetRelicsPoolCollectProgress(curParentPoolID);
    curPoolProgressText->text = Utils::FormatTerm("收集进度", owned, total);
}

void RelicsDrawNotification::SelectRarity(int rarity) {
    if (rarity == curPoolRarity) return;
    if (curPoolRarity != 0) AudioClipManager::PlayEffectSound("UI/summonCardShort");
    curPoolRarity = rarity;
    for (int i = 0; i < rarityBtn.Count(); i++) rarityBtn[i].SelectImage->SetActive(i + 1 == rarity);
    money.Object()->GetComponent<MoneyUI>()->SetMoneyType(Key());
    ShowBall();
    UpdateDraw();
}

void RelicsDrawNotification::ShowBall() {
    const auto* pool = RelicsPoolConfig::Instance->TryGet(DrawID());
    for (int i = 0; i < ballRelic.Count(); i++) {
        const bool isThere = pool && i < std::ssize(pool->Config);
        ballRelic[i].SetActive(isThere);
        if (isThere)
            ballRelic[i].SetSprite(
                RelicsConfig::Instance->Get(pool->Config[static_cast<size_t>(i)])->UISpriteBig);
    }
}

// --- What the service says

void RelicsDrawNotification::OnRelicsDrawInfo(const S2C_RelicsDrawInfo& info) {
    if (info.rtCode != ApiMessage::Success) return;
    drawInfo = info;
    UpdateDraw();
    UpdateMilestone();
}

void RelicsDrawNotification::UpdateDraw() {
    const auto place = static_cast<size_t>(curPoolRarity - 1);
    const int sure = place < drawInfo.guaranteeCount.size() ? drawInfo.guaranteeCount[place] : 0;
    guaranteeText->text = sure > 0 ? Utils::FormatTerm(Text("遗物保底{0}", curPoolRarity), sure) : "";
    const int balance = Utils::GetMoneyNum(Key());
    constexpr int ten = 10;
    singleDrawNum = std::clamp(balance, 1, drawMultiple);
    multiDrawNum = std::clamp(balance, 1, std::min(ten * drawMultiple, DrawsAtOnce::mostRelics));
    auto show = [&](DrawBtn& button, int count) {
        UIUtils::SetMoneySpriteNew(*button.costImage, Key());
        button.costNumText->text = std::to_string(count);
        button.captionText->text = Utils::FormatTerm("祈祷n次", count);
    };
    show(*singleDrawBtn, singleDrawNum);
    show(*multiDrawBtn, multiDrawNum);
    drawMultipleBtn->text = Text("x{0}", drawMultiple);
    for (Widget* button :
         {singleDrawBtn.Get(), multiDrawBtn.Get(), static_cast<Widget*>(drawMultipleBtn.Get())})
        Utils::SetUsable(*button, balance != 0);
}

void RelicsDrawNotification::UpdateMilestone() {
    const int length = std::max(1, milestoneSetting->Value1);
    const int base = drawInfo.totalScore - drawInfo.score;
    const auto rewards = RewardsOf(milestoneSetting->Value3, {}, milestoneSetting->Value4);
    milestoneItem.Fill(rewards, [&](MilestoneItem& item, const Reward&, int index) {
        const auto place = static_cast<size_t>(index);
        const Reward& reward = rewards[(static_cast<size_t>(base / length) + place) % rewards.size()];
        const int needed = base + length * (index + 1);
        const auto& states = drawInfo.scoreRewardState;
        item.scoreLabelText->text = Utils::FormatTerm("{0}积分奖励", needed);
        item.scoreText->text = Text("{0}/{1}", drawInfo.totalScore, needed);
        item.rewardIcon->InitGoodsItem({reward.type, "", reward.num});
        UIUtils::SetItemName("", reward.type, *item.rewardText);
        item.receiveButton->SetActive(place < states.size() && states[place] == 1);
        if (index > 0) return;
        if (const auto goods = UIUtils::FindGoods(reward.type, "")) milestoneIcon->SetSprite(goods->icon);
    });
    milestoneBar->GlideTo(static_cast<float>(drawInfo.score) / static_cast<float>(length));
    milestoneFlash->SetActive(drawInfo.score >= length);
    milestoneText->text = Text("{0}/{1}", drawInfo.score, length);
}

// --- Drawing

void RelicsDrawNotification::Draw(int count) {
    if (drawing || rest.Holds()) return;
    if (!UIUtils::ShowToastIfEnoughToBuy(Key(), count)) return;
    C2S_RelicsDrawGet request;
    request.drawID = DrawID();
    request.drawCount = count;
    drawing.Ask<S2C_RelicsDrawGet>(request);
}

void RelicsDrawNotification::OnDrawRelics(const S2C_RelicsDrawGet& reply) {
    if (reply.rtCode != ApiMessage::Success) return;
    OnRelicsDrawInfo(reply.relicsDrawInfo);
    const S2C_OpenBox& box = reply.itemData;
    std::vector<Reward> drawn = RewardsOf(box.typeArray, box.configArray, box.numArray);
    std::erase_if(drawn, [](const Reward& one) { return one.num < 0; });
    const int best = result->Take(std::move(drawn));

    constexpr float seconds = 1.4f;
    result->Stop();
    result->SetActive(false);
    drawGroup->SetActive(false);
    skipBtn->SetActive(true);
    drawBall->SetActive(true);
    drawLight->SetActive(true);
    drawLight->alpha = 1;
    AudioClipManager::PlayEffectSound("UI/rewardFireworks");
    if (light) light->Kill();
    light = Tween::Share(this, seconds, [this, best](float share) { ShowLight(best, share); });
    light->SetEase(Ease::Linear)->OnComplete([this] { ShowResult(); });
}

// The colour of the light shows how rare the best relic of the draw is.
void RelicsDrawNotification::ShowLight(int rarity, float share) {
    drawLight->color = UIUtils::GetGameItemColor(rarity).WithAlpha(std::min(1.0f, share * 1.5f));
    const float size = 0.5f + share * share * 1.4f;
    drawLight.Object()->localScale = {size, size};
    drawLight.Object()->localRotation = share * 90;
    drawBall->alpha = std::min(1.0f, 4 * (1 - share));
    mainGroup->alpha = std::max(0.0f, 1 - share * 3.5f);
}

void RelicsDrawNotification::ShowResult() {
    if (light) light->Kill();
    light = Animate::Fade(*drawLight.Object(), 0, 0.3f);
    mainGroup->SetActive(false);
    drawBall->SetActive(false);
    AudioClipManager::PlayEffectSound("UI/RelicsShow");
    result->Show([this] {
        skipBtn->SetActive(false);
        drawGroup->SetActive(true);
        rest.Begin();
    });
}

void RelicsDrawNotification::ShowIdle() {
    if (light) light->Kill();
    result->Stop();
    result->SetActive(false);
    skipBtn->SetActive(false);
    drawLight->SetActive(false);
    drawBall->SetActive(true);
    drawBall->alpha = 1;
    drawGroup->SetActive(true);
    mainGroup->SetActive(true);
    mainGroup->alpha = 1;
    poolTip->SetActive(UserDataManager::Instance()->relicsPoolTips == 0);
    ShowPools();
    UpdateDraw();
}

}  // namespace vobrk
