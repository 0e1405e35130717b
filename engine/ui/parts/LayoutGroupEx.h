#pragma once
#include <vector>

#include "engine/ui/Widget.h"

namespace vobrk {

enum class EnumLayoutType {
    UpperLeft,
    UpperRight,
    UpperCenter,
    MiddleCenter,
    MiddleLeft,
    MiddleRight,
    LowerCenter,
    LowerLeft,
    LowerRight
};

// Puts the active children of its widget into one line when somebody asks; Flow does so by itself.
class LayoutGroupEx : public Component {
public:
    EnumLayoutType enumLayoutType = EnumLayoutType::UpperLeft;
    float Left = 0, Right = 0, Top = 0, Bottom = 0;
    float Spacing = 0;
    bool IsCustomSpacing = false;  // gaps from the list; one that it doesn't have is 0
    std::vector<float> PerSpacingList;
    bool IsIgnoreOtherAxis = false;  // children stay where they are across the line

    void UpdateLayoutGroup();

protected:
    explicit LayoutGroupEx(bool isRow) : isRow(isRow) {}
    void ReadFields(FieldReader& reader) override;

private:
    float Gap(size_t index) const;
    const bool isRow;
};

struct HorizontalLayoutGroupEx : LayoutGroupEx {
    HorizontalLayoutGroupEx() : LayoutGroupEx(true) {}
};
struct VerticalLayoutGroupEx : LayoutGroupEx {
    VerticalLayoutGroupEx() : LayoutGroupEx(false) {}
};

// Cells of one size in rows and columns. It lays itself out when it is switched on and when
// children come or go; one that is only hidden needs a call.
class GridLayoutGroupEx : public Component {
public:
    enum class LayoutType { Horizontal, Vertical };  // rows first, or columns
    enum class ConstraintType { FixedRowCount, FixedColumnCount };

    LayoutType layoutType = LayoutType::Horizontal;
    ConstraintType constraintType = ConstraintType::FixedRowCount;
    int constraintCount = 2;
    Vector2 cellSize{100, 100};
    Vector2 spacing{10, 10};
    struct {
        float left = 0, right = 0, top = 0, bottom = 0;
    } padding;
    float alignmentX = 0.5f, alignmentY = 0.5f;  // where the block lies in the free space

    void UpdateLayoutGroup();

protected:
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override { UpdateLayoutGroup(); }

private:
    void Update() override;
    int cachedChildCount = -1;
};

}  // namespace vobrk
