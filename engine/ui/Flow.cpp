#include "engine/ui/Flow.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<Flow> registered;
}

void Flow::ReadFields(FieldReader& reader) {
    reader.Read("way", way);
    reader.Read("limit", limit);
    reader.Read("gap", gap);
    reader.Read("padding", padding);
    reader.Read("align", align);
    reader.Read("fits", fits);
}

void Flow::Awake() {
    GetComponent<Widget>()->arrange = [this] { Arrange(); };
}

void Flow::Arrange() {
    Widget& widget = *GetComponent<Widget>();
    bool isRow = way == Way::Row;
    // `along` the line and `across` it: a row is a column lying down.
    float along = padding, across = padding, thickness = 0, longest = padding;
    for (int i = 0; i < Owner()->ChildCount(); i++) {
        SceneObject& object = *Owner()->Child(i);
        Widget* child = object.IsActive() ? object.GetComponent<Widget>() : nullptr;
        if (!child) continue;
        if (child->arrange) child->arrange();  // it may fit its own content
        Vector2 size = child->Size() * object.localScale;
        float length = isRow ? size.x : size.y;
        if (limit > 0 && along > padding && along + length > limit) {
            along = padding;
            across += thickness + (isRow ? gap.y : gap.x);
            thickness = 0;
        }
        isRow ? child->SetRect(along, across, size.x, size.y) : child->SetRect(across, along, size.x, size.y);
        child->sizeDelta = {size.x / object.localScale.x, size.y / object.localScale.y};
        along += length + (isRow ? gap.x : gap.y);
        longest = std::max(longest, along - (isRow ? gap.x : gap.y));
        thickness = std::max(thickness, isRow ? size.y : size.x);
    }
    for (int i = 0; align > 0 && i < Owner()->ChildCount(); i++) {
        Widget* child = Owner()->Child(i)->GetComponent<Widget>();
        if (!child) continue;
        Vector2 free = Vector2{thickness, thickness} - child->Size();
        isRow ? child->anchoredPosition.y -= free.y* align : child->anchoredPosition.x += free.x * align;
    }
    float length = longest + padding, width = across + thickness + padding;
    if (fits) widget.sizeDelta = isRow ? Vector2{length, width} : Vector2{width, length};
}

}  // namespace vobrk
