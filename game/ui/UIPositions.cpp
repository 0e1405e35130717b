#include "game/ui/UIPositions.h"

#include <cmath>

#include "engine/ui/Animate.h"
#include "engine/ui/Notification.h"
#include "engine/ui/Ui.h"
#include "engine/view/parts/Camera.h"
#include "game/core/OrvelTimerManager.h"

namespace vobrk {

Vector2 Utils::GetGameObjectScreenPosition(const SceneObject& object) {
    Vector2 screen = Ui::ScreenSize();
    if (auto* widget = object.GetComponent<Widget>()) return GetRectTransformScreenPosition(*widget);
    Camera* camera = Camera::Main();
    return camera ? camera->ToScreen(screen) * object.Position() : screen * 0.5f;
}

Vector2 Utils::GetRectTransformScreenPosition(const Widget& widget) {
    Vector2 screen = Ui::ScreenSize();
    return widget.Owner()->Position() * Canvas::ScaleFor(screen) + screen * 0.5f;
}

Vector2 Utils::GetScreenPosToCanvasWorldPos(Vector2 screenPos) {
    Vector2 screen = Ui::ScreenSize();
    return (screenPos - screen * 0.5f) * (1 / Canvas::ScaleFor(screen));
}

Vector2 Utils::GetUISizeToScreenPosLength(Vector2 uiSize) {
    return uiSize * Canvas::ScaleFor(Ui::ScreenSize());
}

Vector2 Utils::GetUISizeToWorldSize(const SceneObject& object, Vector2 uiSize) {
    return uiSize * object.Scale();
}

Vector2 Utils::GetUIWorldPos(const Widget& widget, Vector2 worldSize) {
    return GetRectTransformCenter(widget, widget.Owner()->Position(), worldSize);
}

Vector2 Utils::GetRectTransformCenter(const Widget& widget, Vector2 pos, Vector2 size) {
    return pos + size * (Vector2{0.5f, 0.5f} - widget.pivot);
}

Vector2 Utils::GetRectTransformTrueSize(const Widget& widget) {
    Vector2 size = widget.Size() * widget.Owner()->localScale;
    return {std::abs(size.x), std::abs(size.y)};
}

Canvas* Utils::GetRootCanvas(const SceneObject& object) {
    Canvas* root = nullptr;
    for (const SceneObject* above = &object; above; above = above->Parent()) {
        if (auto* canvas = above->GetComponent<Canvas>()) root = canvas;
    }
    return root;
}

Rect Utils::GetUIWorldRect(const Widget& widget) {
    Vector2 scale = widget.Owner()->Scale(), size = widget.Size() * scale;
    Vector2 corner = widget.Owner()->Position() - widget.pivot * size;
    return {corner.x, corner.y, size.x, size.y};
}

void Utils::SetUIWorldPos(Widget& widget, Vector2 worldPos) {
    SceneObject* parent = widget.Owner()->Parent();
    widget.SetLocalPosition(parent ? parent->Place().Inverse() * worldPos : worldPos);
}

void Utils::ScrollToItem(ScrollRect& scrollRect, int itemIndex, float duration) {
    OrvelTimerManager::Instance()->SetTimer(
        [list = Ref<ScrollRect>(&scrollRect), itemIndex, duration] {
            if (list) ScrollToItemCoroutine(*list, itemIndex, duration);
        },
        0.3, 1, 0);
}

void Utils::ScrollToItemCoroutine(ScrollRect& scrollRect, int itemIndex, float duration) {
    Widget& content = *scrollRect.Content();
    Widget* target = nullptr;
    for (int i = 0, active = 0; i < content.Owner()->ChildCount() && !target; i++) {
        SceneObject* child = content.Owner()->Child(i);
        if (child->IsActiveSelf() && active++ == itemIndex) target = child->GetComponent<Widget>();
    }
    if (!target) return;

    // The first entries scroll the list to its very beginning, the last one to its end.
    const Rect box = target->Box();
    auto shareOf = [](float before, float own, float all) { return all > own ? before / (all - own) : 0; };
    Vector2 from = scrollRect.NormalizedPosition(), to = from;
    if (scrollRect.vertical) {
        const float before = -(target->anchoredPosition.y + box.y + box.height);
        const float share = shareOf(before, box.height, content.Size().y);
        to.y = share > 0.1f ? 1 - share : 1;
    } else {
        const float share = shareOf(target->anchoredPosition.x + box.x, box.width, content.Size().x);
        to.x = share > 0.2f ? share : 0;
    }
    if (to != from) {
        Tween::Share(&scrollRect, duration, [&scrollRect, from, to](float share) {
            scrollRect.SetNormalizedPosition(Blend(from, to, share));
        });
    }
    Animate::PunchScale(*target->Owner(), {0.1f, 0.1f}, 0.4f)->SetDelay(0.2f);
}

void Utils::SetScrollRectInUIElement(Notification& element, ScrollRect& scrollRect) {
    auto enable = [list = Ref<ScrollRect>(&scrollRect)](bool enabled) {
        return Listener<>([list, enabled] {
            if (list) list->SetEnabled(enabled);
        });
    };
    scrollRect.SetEnabled(false);
    element.onInAnimationsFinish.Add(enable(true));
    element.onOutAnimationsStart.Add(enable(false));
    element.onOutAnimationsFinish.Add(Listener<>([list = Ref<ScrollRect>(&scrollRect)] {
        if (list) list->SetNormalizedPosition({0, 1});
    }));
}

}  // namespace vobrk
