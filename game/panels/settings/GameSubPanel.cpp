#include "game/panels/settings/GameSubPanel.h"

#include <array>
#include <cmath>

#include "engine/ui/Animate.h"
#include "game/account/UserDataManager.h"
#include "game/core/TextUtils.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<GameSubPanel> registered;

constexpr int OwnTransparency = 3;  // the choice in which the player sets the transparency

void Choose(Tabs& tabs, Numbered<Button>& buttons, Setting<int>& setting) {
    std::vector<Widget*> all;
    for (int i = 0; i < buttons.Count(); i++) all.push_back(&buttons[i]);
    tabs.SetButtons(all);
    tabs.onSelect = [&setting](int index) { setting = index; };
}

// Stores the value when a finger moves the slider, but not when the panel shows the stored value.
void Follow(Slider& slider, Setting<int>& setting, float (*round)(float)) {
    slider.onValueChanged.Add(Listener<float>([&setting, round](float value) {
        const int wanted = static_cast<int>(round(value));
        if (wanted != setting) setting = wanted;
    }));
}

}  // namespace

void GameSubPanel::Awake() {
    BaseSubPanel::Awake();
    LocalSettings& settings = *UserDataManager::Instance();
    Choose(effectNum, effectBtn, settings.effectNumLevel);
    Choose(cardAutoActive, cardAutoActiveBtn, settings.PlayerAutoActiveCard);
    Choose(screenEffect, screenEffectBtn, settings.HideDevazaScreenEffect);
    Choose(effectShow, showplayerBtn, settings.PlayerEffectShow);
    effectShow.onSelect = [this, &settings](int index) {
        settings.PlayerEffectShow = index;
        ShowTransparencies();
    };
    Follow(*selfEffectSlider, settings.selfEffectTransparency, &std::truncf);
    Follow(*othersEffectSlider, settings.othersEffectTransparency, &std::truncf);
    Follow(*buffAboveHeightSlider, settings.BuffAboveHeight, &std::nearbyintf);  // 0.5 rounds to even

    UIUtils::FastSetTipsBtn(*effectTypeTipsBtn, "特效数量提示", "提示");
    UIUtils::FastSetTipsBtn(*effectNumTipsBtn, "特效屏蔽提示", "提示");
    UIUtils::FastSetTipsBtn(*screenEffectTipsBtn, "特效屏蔽提示", "提示");

    // The panel gets transparent, so that the player sees the icons move.
    buffAboveHeightSlider->onDown.Add(Listener<PointerEvent>([this](PointerEvent) { SeeThrough(0.2f); }));
    buffAboveHeightSlider->onUp.Add(Listener<PointerEvent>([this](PointerEvent) { SeeThrough(1); }));
    buffAboveDisplayBtn->SetClick([this] { OnBuffAboveDisplayBtnClick(); });
}

void GameSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    const LocalSettings& settings = *UserDataManager::Instance();
    effectNum.ShowSelected(settings.effectNumLevel);
    effectShow.ShowSelected(settings.PlayerEffectShow);
    cardAutoActive.ShowSelected(settings.PlayerAutoActiveCard);
    screenEffect.ShowSelected(settings.HideDevazaScreenEffect);
    ShowTransparencies();
    buffAboveHeightSlider->SetValue(static_cast<float>(settings.BuffAboveHeight));
    UpdateBuffAboveDisplayText();
}

void GameSubPanel::ShowTransparencies() {
    const LocalSettings& settings = *UserDataManager::Instance();
    const bool isOwn = settings.PlayerEffectShow == OwnTransparency;
    selfEffectSliderObj->SetActive(isOwn);
    othersEffectSliderObj->SetActive(isOwn);
    selfEffectSlider->SetValue(static_cast<float>(settings.selfEffectTransparency));
    othersEffectSlider->SetValue(static_cast<float>(settings.othersEffectTransparency));
}

void GameSubPanel::OnBuffAboveDisplayBtnClick() {
    LocalSettings& settings = *UserDataManager::Instance();
    settings.BuffAboveDisplay = (settings.BuffAboveDisplay + 1) % 4;
    UpdateBuffAboveDisplayText();
}

void GameSubPanel::UpdateBuffAboveDisplayText() {
    static constexpr std::array hidden{"不隐藏", "玩家", "非玩家", "全部"};
    const int value = UserDataManager::Instance()->BuffAboveDisplay;
    const bool isKnown = value >= 0 && value < std::ssize(hidden);
    buffAboveDisplayBtn->text = isKnown ? Utils::GetTranslationSafely(hidden[value]) : "";
}

void GameSubPanel::SeeThrough(float alpha) {
    if (BaseUIPanel* settings = UIPanelManager::GetPanel("NewSettingNotification"))
        Animate::Fade(*settings->Owner(), alpha, 0.3f);
}

}  // namespace vobrk
