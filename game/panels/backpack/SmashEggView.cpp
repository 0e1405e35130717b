#include "game/panels/backpack/SmashEggView.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "game/account/Send.h"
#include "game/account/TimeTexts.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/account/money/Rewards.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Difficulty.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<SmashEggView> registered;

constexpr int money = static_cast<int>(MoneyType::NewYearMoney);
constexpr float blow = 0.5f, breaking = 0.45f;  // seconds

std::string TextOf(const char* row) { return UIUtils::FastGetBaseTxLocalizeConfigLocalize(row, 0); }

}  // namespace

void SmashEggView::Awake() {
    BaseSubPanel::Awake();
    rulebtn->AddClick([] {
        UINotificationUtil::ShowWarningNotification(Utils::GetTranslationSafely("系统介绍"),
                                                    TextOf("SmashEggRules"));
    });
    for (int i = 0; i < EggArray.Count(); i++) {
        EggArray[i].SetIntact(price);
        EggArray[i].BuyBtn->Buys<S2C_FactorData>([this, i] { return std::optional(Smash(i)); });
    }
    OnReply<S2C_Smashegg>([this](const S2C_Smashegg& reply) { OnSmashEgg(reply); });
    OnReplyAlways<S2C_FactorData>([this](const S2C_FactorData& reply) { OnFactorData(reply); });
    Every(1, [this] { CountDown(); });
    UpdaTime();
}

void SmashEggView::OnShow() {
    BaseSubPanel::OnShow();
    HideBuyButtons();  // until the price is known
    Send(C2S_Smashegg());
}

void SmashEggView::OnSmashEgg(const S2C_Smashegg& reply) {
    if (reply.rtCode != ApiMessage::Success)
        return Log::Error("{0}", Utils::GetTranslationSafely("获取砸蛋结果失败"));
    price = reply.price;
    timeleft = reply.Timeleft;
    for (int i = 0; i < EggArray.Count(); i++) EggArray[i].SetIntact(price);
    const size_t broken = std::min(reply.smashIndexArray.size(), reply.factorIdArray.size());
    for (size_t i = 0; i < broken; i++) EggArray[reply.smashIndexArray[i]].SetBroken(reply.factorIdArray[i]);
    if (broken == 0) UIPanelManager::HidePanel("TipsNotification");  // it may explain an egg that is gone
    UpdaTime();
}

// --- The next free egg

void SmashEggView::CountDown() {
    if (!IsShow() || timeleft < 1) return;
    timeleft--;
    UpdaTime();
    if (timeleft < 1) Send(C2S_Smashegg());
}

void SmashEggView::UpdaTime() {
    nextfree->SetActive(timeleft >= 1);
    timetext->SetActive(timeleft >= 1);
    timetext->text = UIUtils::FormatTimeLeftInTwo(timeleft);
}

// --- Smashing

C2S_FactorData SmashEggView::Smash(int index) {
    HideBuyButtons();
    C2S_FactorData request;
    request.smashIndex = index;
    return request;
}

void SmashEggView::HideBuyButtons() {
    for (int i = 0; i < EggArray.Count(); i++) EggArray[i].BuyBtn->SetActive(false);
}

void SmashEggView::OnFactorData(const S2C_FactorData& reply) {
    if (reply.rtCode != ApiMessage::Success) {
        Log::Error("{0}", Utils::GetTranslationSafely("砸蛋失败"));
        if (IsShow()) Send(C2S_Smashegg());
        return;
    }
    Utils::CostMoneyNum(money, price);
    const int factor = reply.factorID;
    LogManager::LogEventToServer(30010, {"0", std::to_string(factor)});
    if (price > 0) LogManager::LogEventToServer(50004, {"0", "1", std::to_string(price)});
    UIUtils::NewOpenBox(0, {factor}, {std::to_string(factor)}, {1}, IsShow() ? blow + breaking : 0);
    if (!IsShow()) return Send(C2S_Smashegg());  // its answer tells the account when the next egg is free
    Egg& egg = EggArray[reply.eggIndex];
    egg.BeginBrokenEgg();
    After(blow + breaking, [this, &egg, factor] {
        egg.SetBroken(factor, 0.8f);
        After(1, [] { Send(C2S_Smashegg()); });
    });
}

// --- An egg

void SmashEggView::Egg::Show(bool isBroken) {
    icon->SetActive(!isBroken);
    icon->dissolve = 0;
    hammer->SetActive(false);
    hammer.Object()->localRotation = 0;
    smash->SetActive(isBroken);
    factor->SetActive(isBroken);
    Get->SetActive(isBroken);
}

void SmashEggView::Egg::SetIntact(int price) {
    Show(false);
    BuyBtn->SetActive(true);
    BuyBtn->Show(money, price, Utils::GetTranslationSafely("砸开这颗蛋"));
}

void SmashEggView::Egg::SetBroken(int factorId, float fadeSeconds) {
    Show(true);
    BuyBtn->SetActive(false);
    const FactorConfigRow& row = *FactorConfig::Instance->Get(factorId);
    factor->Show(row);
    Widget& face = *factor.Get();
    face.alpha = fadeSeconds > 0 ? 0 : 1;
    if (fadeSeconds > 0) Animate::Fade(*factor.Object(), 1, fadeSeconds)->SetEase(Ease::Linear);
    UIUtils::SetTipsBtn(face, [&row] {
        return UIUtils::Tip{Utils::GetTranslationSafely("提示"), Factors::LookOf(row).introduction};
    });
}

void SmashEggView::Egg::BeginBrokenEgg() {
    hammer->SetActive(true);
    TweenPtr strike = Animate::Rotate(*hammer.Object(), 90, 0.3f);
    strike->SetEase(Ease::InBack);
    TweenPtr all = Tween::Sequence(Root());
    all->Append(Animate::Rotate(*hammer.Object(), -30, blow - 0.3f));
    all->Append(strike);
    all->AppendCallback([this] { hammer->SetActive(false); });
    all->Append(Animate::Dissolve(*icon, breaking));
}

}  // namespace vobrk
