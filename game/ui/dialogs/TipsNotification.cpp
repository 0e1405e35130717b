#include "game/ui/dialogs/TipsNotification.h"

#include <algorithm>
#include <typeinfo>

#include "engine/ui/Canvas.h"
#include "engine/view/Input.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SceneLoader.h"
#include "game/core/OrvelTimerManager.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

namespace {
const auto registered = PanelClass<TipsNotification>().Sample(
    std::any(), "剑", "一把很锋利的剑", TipsPosition::Up, TipsAlign::Left, TipsCloseType::ClickOutSideClose);
}

void TipsNotification::ReadFields(FieldReader& reader) { reader.Read("textMaxWidth", textMaxWidth); }

void TipsNotification::Awake() {
    BaseUIPanel::Awake();
    SetComponent();
    offsetWidth = bgRect->Size().x - tipsText->Size().x;
    offsetHeight = bgRect->Size().y - tipsText->Size().y;
    GetNotification()->onInAnimationsStart.Add(On(this, &TipsNotification::OnInAnimationsStart));
    SceneLoader::On().beforeLoad.Add(On(this, &TipsNotification::BeforeSceneLoad));
    CreateRectArray();
    if (typeid(*this) == typeid(TipsNotification)) instance = this;
}

void TipsNotification::ShowWithParams(SceneObject* newTarget, const std::string& newTitle,
                                      const std::string& newTips, TipsPosition position, TipsAlign tipsAlign,
                                      TipsCloseType tipsCloseType) {
    OrvelTimerManager::Instance()->RemoveTimer(orvelTimerIndex);
    targetObj = newTarget;
    hasTarget = newTarget;
    title = newTitle;
    tips = newTips;
    anchorPoint = position;
    align = tipsAlign;
    bool wasShown = IsShow();
    Show();
    if (wasShown) OnInAnimationsStart();  // no new animation begins, but the bubble must move
    if (!std::exchange(dontResetOrvelTimerIndex, false)) orvelTimerIndex = -1;
    closeType = tipsCloseType;
}

void TipsNotification::OnShow() {
    BaseUIPanel::OnShow();
    checkTipsClose = true;
}

void TipsNotification::OnInAnimationsStart() {
    tipsTitleText->text = title;
    tipsText->text = tips;
    float width =
        std::min(textMaxWidth, std::max(tipsText->PreferredWidth(), tipsTitleText->PreferredWidth()));
    tipsText->sizeDelta.x = tipsTitleText->sizeDelta.x = width;
    tipsText->sizeDelta.y = tipsText->PreferredHeight();
    Vector2 size{width + offsetWidth, tipsText->sizeDelta.y + offsetHeight};
    if (hookTipsSizeDelta.x != NoHookSize) size = hookTipsSizeDelta;
    bgRect->sizeDelta = size;

    Widget* target = targetObj ? targetObj->GetComponent<Widget>() : nullptr;
    if (!target) return;
    Rect box = Utils::GetUIWorldRect(*target);
    Vector2 place{box.x + box.width / 2, box.y + box.height / 2};
    Vector2 half = (Vector2{box.width, box.height} + size) * 0.5f;
    if (anchorPoint == TipsPosition::Up) place.y += half.y;
    if (anchorPoint == TipsPosition::Down) place.y -= half.y;
    if (align == TipsAlign::Right) place.x += half.x;
    if (align == TipsAlign::Left) place.x -= half.x;
    if (align == TipsAlign::RightMiddle) place.x += size.x / 2;
    if (align == TipsAlign::LeftMiddle) place.x -= size.x / 2;
    rectArray[0] = {place.x - size.x / 2, place.y - size.y / 2, size.x, size.y};

    Vector2 room = (Canvas::Master().Size() - size) * 0.5f;  // all of it stays on the screen
    place = {std::clamp(place.x, -std::max(0.0f, room.x), std::max(0.0f, room.x)),
             std::clamp(place.y, -std::max(0.0f, room.y), std::max(0.0f, room.y))};
    bgRect->anchorMin = bgRect->anchorMax = bgRect->pivot = {0.5f, 0.5f};
    bgRect->anchoredPosition = place;
}

void TipsNotification::Update() {
    // A button that disappears while it is held never reports its release.
    const bool isTargetGone = hasTarget && !(targetObj && targetObj->IsActive());
    if (checkTipsClose && isTargetGone) return Hide();
    if (!checkTipsClose || closeType != TipsCloseType::ClickOutSideClose) return;
    for (const Touch& touch : Input::Touches()) {
        if (touch.phase != TouchPhase::Began) continue;
        Vector2 place = Utils::GetScreenPosToCanvasWorldPos(touch.place);
        bool isInside =
            std::any_of(rectArray.begin(), rectArray.end(), [&](auto& rect) { return rect.Contains(place); });
        if (!isInside) return Hide();
    }
}

}  // namespace vobrk
