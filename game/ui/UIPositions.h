#pragma once
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollRect.h"

namespace vobrk {

class Notification;

// Where things are on the screen. An element's "world" position is that on its canvas: in
// canvas units from the middle, the same as its object's Position().
namespace Utils {

// In pixels from the lower left corner: an element's pivot, or another object as the camera sees it.
Vector2 GetGameObjectScreenPosition(const SceneObject& object);
Vector2 GetRectTransformScreenPosition(const Widget& widget);
inline Vector2 GetUIScreenPosition(const Widget& widget) { return GetRectTransformScreenPosition(widget); }

// Every canvas covers the whole screen, at one scale.
Vector2 GetScreenPosToCanvasWorldPos(Vector2 screenPos);
Vector2 GetUISizeToScreenPosLength(Vector2 uiSize);

Vector2 GetUISizeToWorldSize(const SceneObject& object, Vector2 uiSize);
Vector2 GetUIWorldPos(const Widget& widget, Vector2 worldSize);  // its centre, if it had this size
Vector2 GetRectTransformCenter(const Widget& widget, Vector2 pos, Vector2 size);  // if its pivot were at pos
Vector2 GetRectTransformTrueSize(const Widget& widget);                           // in its parent's units
Canvas* GetRootCanvas(const SceneObject& object);                                 // null if it lies on none
Rect GetUIWorldRect(const Widget& widget);
void SetUIWorldPos(Widget& widget, Vector2 worldPos);  // moves its pivot there, whatever its anchors are

// Brings an entry of a list into view and lets it twitch; the first form waits until the list
// has laid it out.
void ScrollToItem(ScrollRect& scrollRect, int itemIndex, float duration = 0);
void ScrollToItemCoroutine(ScrollRect& scrollRect, int itemIndex, float duration = 0);

// The list can be scrolled only while its panel isn't opening or closing, and starts at its top each time.
void SetScrollRectInUIElement(Notification& element, ScrollRect& scrollRect);

}  // namespace Utils

}  // namespace vobrk
