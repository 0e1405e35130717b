#include "engine/ui/parts/SafePadding.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Canvas.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<SafePadding> registered;
}

void SafePadding::Awake() {
    Widget* widget = GetComponent<Widget>();
    widget->arrange = [widget] {
        Rect safe = Canvas::SafeArea();
        widget->anchorMin = {safe.x, safe.y};
        widget->anchorMax = {safe.x + safe.width, safe.y + safe.height};
        widget->sizeDelta = widget->anchoredPosition = {0, 0};
    };
}

}  // namespace vobrk
