#include "engine/ui/parts/LayoutGroupEx.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<HorizontalLayoutGroupEx> row;
const Kinds<Component>::Of<VerticalLayoutGroupEx> column;
const Kinds<Component>::Of<GridLayoutGroupEx> grid;

// How much of the free space lies before the children.
Vector2 Shares(EnumLayoutType type) {
    switch (type) {
        case EnumLayoutType::UpperLeft:
            return {0, 0};
        case EnumLayoutType::UpperCenter:
            return {0.5f, 0};
        case EnumLayoutType::UpperRight:
            return {1, 0};
        case EnumLayoutType::MiddleLeft:
            return {0, 0.5f};
        case EnumLayoutType::MiddleCenter:
            return {0.5f, 0.5f};
        case EnumLayoutType::MiddleRight:
            return {1, 0.5f};
        case EnumLayoutType::LowerLeft:
            return {0, 1};
        case EnumLayoutType::LowerCenter:
            return {0.5f, 1};
        case EnumLayoutType::LowerRight:
            return {1, 1};
    }
    return {};
}

// The anchored position that brings the child's upper left corner there, whatever its anchors.
Vector2 AnchoredAt(const Widget& child, Vector2 corner, Vector2 size, Vector2 outer) {
    Vector2 place{corner.x + child.pivot.x * size.x, -corner.y - (1 - child.pivot.y) * size.y};
    return place - child.AnchorPlace({0, -outer.y, outer.x, outer.y});
}

std::vector<Widget*> ActiveChildren(const SceneObject& object) {
    std::vector<Widget*> found;
    for (int i = 0; i < object.ChildCount(); i++) {
        Widget* child = object.Child(i)->GetComponent<Widget>();
        if (child && object.Child(i)->IsActiveSelf()) found.push_back(child);
    }
    return found;
}

}  // namespace

void LayoutGroupEx::ReadFields(FieldReader& reader) {
    reader.Read("type", enumLayoutType);
    reader.Read("left", Left);
    reader.Read("right", Right);
    reader.Read("top", Top);
    reader.Read("bottom", Bottom);
    reader.Read("spacing", Spacing);
    IsCustomSpacing = reader.Read("gaps", PerSpacingList);
    reader.Read("ignoreOtherAxis", IsIgnoreOtherAxis);
}

float LayoutGroupEx::Gap(size_t index) const {
    if (!IsCustomSpacing || PerSpacingList.empty()) return Spacing;
    return index < PerSpacingList.size() ? PerSpacingList[index] : 0;
}

void LayoutGroupEx::UpdateLayoutGroup() {
    auto sizeOf = [](const Widget& child) { return child.Size() * child.Owner()->localScale; };
    std::vector<Widget*> children = ActiveChildren(*Owner());
    float length = 0;
    for (size_t i = 0; i < children.size(); i++) {
        if (i > 0) length += Gap(i - 1);
        length += isRow ? sizeOf(*children[i]).x : sizeOf(*children[i]).y;
    }

    Vector2 outer = GetComponent<Widget>()->Size(), shares = Shares(enumLayoutType);
    Vector2 room = outer - Vector2{Left + Right, Top + Bottom};
    float along = isRow ? Left + (room.x - length) * shares.x : Top + (room.y - length) * shares.y;
    for (size_t i = 0; i < children.size(); i++) {
        Widget& child = *children[i];
        Vector2 size = sizeOf(child), corner = Vector2{Left, Top} + (room - size) * shares;
        (isRow ? corner.x : corner.y) = along;
        Vector2 place = AnchoredAt(child, corner, size, outer);
        if (isRow || !IsIgnoreOtherAxis) child.anchoredPosition.x = place.x;
        if (!isRow || !IsIgnoreOtherAxis) child.anchoredPosition.y = place.y;
        along += (isRow ? size.x : size.y) + Gap(i);
    }
}

void GridLayoutGroupEx::ReadFields(FieldReader& reader) {
    reader.Read("layoutType", layoutType);
    if (reader.Read("columns", constraintCount)) constraintType = ConstraintType::FixedColumnCount;
    reader.Read("rows", constraintCount);
    reader.Read("cellSize", cellSize);
    reader.Read("spacing", spacing);
    reader.Read("left", padding.left);
    reader.Read("right", padding.right);
    reader.Read("top", padding.top);
    reader.Read("bottom", padding.bottom);
    reader.Read("alignX", alignmentX);
    reader.Read("alignY", alignmentY);
}

void GridLayoutGroupEx::Update() {
    if (cachedChildCount != Owner()->ChildCount()) UpdateLayoutGroup();
}

void GridLayoutGroupEx::UpdateLayoutGroup() {
    cachedChildCount = Owner()->ChildCount();
    std::vector<Widget*> children = ActiveChildren(*Owner());
    int count = static_cast<int>(children.size()), fixed = std::max(1, constraintCount);
    int other = (count + fixed - 1) / fixed;
    bool hasFixedRows = constraintType == ConstraintType::FixedRowCount;
    int rows = hasFixedRows ? fixed : other, columns = hasFixedRows ? other : fixed;

    Vector2 step = cellSize + spacing;
    Vector2 block = step * Vector2{static_cast<float>(columns), static_cast<float>(rows)} - spacing;
    Vector2 free = GetComponent<Widget>()->Size() - block -
                   Vector2{padding.left + padding.right, padding.top + padding.bottom};
    Vector2 start = Vector2{padding.left, padding.top} + free * Vector2{alignmentX, alignmentY};
    for (int i = 0; i < count; i++) {
        bool isRowFirst = layoutType == LayoutType::Horizontal;
        int column = isRowFirst ? i % columns : i / rows, row = isRowFirst ? i / columns : i % rows;
        Vector2 corner = start + step * Vector2{static_cast<float>(column), static_cast<float>(row)};
        children[i]->sizeDelta = cellSize;
        children[i]->anchoredPosition = {corner.x, -corner.y};
    }
}

}  // namespace vobrk
