#include "game/panels/backpack/AstrolabeView.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/world/World.h"
#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Settings.h"
#include "game/core/AudioClipManager.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<AstrolabeView> registered;

using Astrolabe::fragments, Astrolabe::chest;

}  // namespace

void AstrolabeView::Awake() {
    BaseSubPanel::Awake();
    prompt->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("LongPrime", 0);
    primebtn->onDown.Add(Listener<PointerEvent>([this](PointerEvent) { OnPrimeBtnDown(); }));
    primebtn->onUp.Add(Listener<PointerEvent>([this](PointerEvent) { OnPrimeBtnUp(); }));
    centerbox->boxbtn->AddClick([] {
        C2S_OpenBox request;
        request.boxID = chest;
        Send(request);
    });
    OnReply<S2C_AstrolabeData>([this](const S2C_AstrolabeData& reply) { OnAstrolabeData(reply); });
    // Also after the player has left this page: the account doesn't know the new fragments and slots yet.
    OnReplyAlways<S2C_PrimeAstrolabe>([](const S2C_PrimeAstrolabe&) { Send(C2S_AstrolabeData()); });
    OnReply<S2C_OpenBox>([this](const S2C_OpenBox& reply) { OnOpenBox(reply); });
}

void AstrolabeView::OnShow() {
    BaseSubPanel::OnShow();
    Level = std::min(UserDataManager::Instance()->astrolabeLevel, StarPlateArray.Count());
    curFactorNum = Utils::GetMoneyNum(fragments);
    needfactorfragment = finallyPrimeNum = curPrimeNum = 0;
    UpdateStarPlate();
    Send(C2S_AstrolabeData());
}

// --- What the server says

void AstrolabeView::OnAstrolabeData(const S2C_AstrolabeData& reply) {
    if (reply.rtCode != ApiMessage::Success) return;
    const int before = std::exchange(Level, std::clamp(reply.astrolabeLevel, 0, StarPlateArray.Count()));
    const bool isLit = Level > before;
    needfactorfragment =
        BaseSettingConfig::Instance->Get("UnLockStarPlateConsume")->Value3.at(std::max(Level, 1) - 1);
    finallyPrimeNum = curPrimeNum = reply.primeFragmentnum;
    curFactorNum = reply.FactorFragmentNum;
    UpdateStarPlate();
    if (!PrimeFull) return;
    if (isLit) BreakPlate(Level - 1);
    if (isLit && IsCenterOpen()) OpenRightBox();
    if (!isLit && IsCenterOpen() && IsTargetFull()) OpenCenterBox();
}

void AstrolabeView::OnOpenBox(const S2C_OpenBox& reply) {
    if (reply.rtCode != ApiMessage::Success) return;
    Send(C2S_AstrolabeData());
    LogManager::LogEventToServer(20006, {"0", "1", std::to_string(reply.boxID), Join(reply.typeArray, ";"),
                                         Join(reply.configArray, ";"), Join(reply.numArray, ";")});
    LogManager::LogByMaterialType(reply.typeArray, reply.numArray, {6, 6, -1, -1});
}

// --- Filling plates

void AstrolabeView::OnPrimeBtnDown() {
    if (IsTargetFull()) return;  // the server hasn't named the next target yet
    isPressed = true;
    pressedTime = repeat = 0;
    Pour(1);
}

void AstrolabeView::OnPrimeBtnUp() {
    PrimeFull = false;
    EndPress();
}

// Holding the button pours faster and faster.
void AstrolabeView::Update() {
    if (!isPressed) return;
    constexpr double delay = 0.5;
    pressedTime += World::Time().unscaledDelta;
    if (pressedTime <= delay) return;
    repeat += World::Time().unscaledDelta;
    if (repeat > 50) repeat = 300;
    if (repeat < 5) repeat = 20;
    Pour(static_cast<int>(std::ceil(repeat)));
}

void AstrolabeView::Pour(int most) {
    if (curFactorNum < 1) return ShowPrime(true, true);
    const int poured = std::min({most, needfactorfragment - curPrimeNum, curFactorNum});
    curPrimeNum += poured;
    curFactorNum -= poured;
    UpdateNumbers();
    ShowPrime(true, false);
    if (!IsTargetFull()) return;
    EndPress();
    PrimeFull = true;
}

void AstrolabeView::EndPress() {
    if (!std::exchange(isPressed, false)) return;
    ShowPrime(false, false);
    C2S_PrimeAstrolabe request;
    request.primeFragmentnum = std::max(1, curPrimeNum - finallyPrimeNum);
    finallyPrimeNum = curPrimeNum;  // the next press may come before the answer
    Send(request);
}

void AstrolabeView::ShowPrime(bool isPriming, bool isShort) {
    if (IsCenterOpen()) {
        centerbox->primeeffect->SetActive(isPriming);
        centerbox->Text->SetActive(isShort);
    } else {
        StarPlateArray[Level].prime->SetActive(isPriming);
        StarPlateArray[Level].Text->SetActive(isShort);
    }
}

// --- How it looks

void AstrolabeView::StarPlate::Show(bool isLit) {
    open->SetActive(isLit);
    close->SetActive(!isLit);
    for (SceneObject* effect : {prime.Object(), broken.Object(), Text.Object()}) effect->SetActive(false);
}

void AstrolabeView::UpdateStarPlate() {
    for (int i = 0; i < StarPlateArray.Count(); i++) StarPlateArray[i].Show(i < Level);
    const bool isFull = needfactorfragment > 0 && IsCenterOpen() && IsTargetFull();
    centerbox->prompt->SetActive(!IsCenterOpen());
    centerbox->door->SetActive(!isFull);
    centerbox->treasure->SetActive(isFull);
    centerbox->openlight->SetActive(false);
    centerbox->primeeffect->SetActive(false);
    centerbox->Text->SetActive(false);
    boxdoor->SetActive(!IsCenterOpen());
    boxdoor->alpha = 1;
    isFull ? Utils::SetDark(*primebtn.Object()) : Utils::SetDarkNormal(*primebtn.Object());
    primebtn->interactable = !isFull;
    UpdateNumbers();
}

void AstrolabeView::UpdateNumbers() {
    const float all = static_cast<float>(needfactorfragment);
    slider->SetValue(all > 0 ? static_cast<float>(curPrimeNum) / all : 0);
    slidertext->text = vobrk::Text("{0}/{1}", curPrimeNum, needfactorfragment);
    fragmentnum->text = std::to_string(curFactorNum);
}

void AstrolabeView::BreakPlate(int index) {
    StarPlate& plate = StarPlateArray[index];
    plate.Show(false);
    plate.close->SetActive(false);
    plate.broken->SetActive(true);
    AudioClipManager::PlayEffectSound("UI/starLevelUp");
    After(0.65, [&plate] { plate.Show(true); });
}

void AstrolabeView::OpenRightBox() {
    boxdoor->SetActive(true);
    Animate::Fade(*boxdoor.Object(), 0, 0.7f);
}

void AstrolabeView::OpenCenterBox() {
    centerbox->door->SetActive(true);
    centerbox->treasure->SetActive(false);
    centerbox->openlight->SetActive(true);
    After(0.8, [this] { UpdateStarPlate(); });
    if (onshake) onshake();
}

}  // namespace vobrk
