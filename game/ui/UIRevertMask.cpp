#include "game/ui/UIRevertMask.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/Ui.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/view/SpriteBatch.h"
#include "engine/world/FieldReader.h"
#include "game/ui/UIPositions.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<UIRevertMask> registered;

Vector2 SizeFor(const SceneObject& target) {
    constexpr float leastSide = 86, room = 36;
    constexpr Vector2 thingOfTheScene{200, 224};  // its name is above it
    auto* widget = target.GetComponent<Widget>();
    if (!widget) return thingOfTheScene;
    return {std::max(widget->Size().x + room, leastSide), std::max(widget->Size().y + room, leastSide)};
}

}  // namespace

void UIRevertMask::ReadFields(FieldReader& reader) {
    Widget::ReadFields(reader);
    showsPicture = false;  // it would cover the holes
    std::string path;
    if (reader.Read("rim", path)) rim = SpriteAtlas::Find(path);
}

void UIRevertMask::Show(const std::vector<SceneObject*>& newTargets, const Widget* otherMaskObj) {
    targets.assign(newTargets.begin(), newTargets.end());
    holeSize = otherMaskObj ? otherMaskObj->Size() : Vector2();
    SetActive(true);
}

bool UIRevertMask::HasHoleAt(Vector2 screenPlace) const {
    const std::vector<Rect> holes = Holes();
    return std::any_of(holes.begin(), holes.end(),
                       [&](const Rect& hole) { return hole.Contains(screenPlace); });
}

std::vector<Rect> UIRevertMask::Holes() const {
    std::vector<Rect> holes;
    for (auto& target : targets) {
        if (!target) continue;
        const Vector2 middle = Utils::GetGameObjectScreenPosition(*target);
        const Vector2 size =
            Utils::GetUISizeToScreenPosLength(holeSize == Vector2() ? SizeFor(*target) : holeSize);
        // Whole pixels: no gap shows between what lies around them.
        holes.push_back({std::round(middle.x - size.x / 2), std::round(middle.y - size.y / 2),
                         std::round(size.x), std::round(size.y)});
    }
    std::sort(holes.begin(), holes.end(), [](const Rect& a, const Rect& b) { return a.x < b.x; });
    return holes;
}

// Draws the darkness in rows, each from one edge of a hole up to the next edge, since holes may overlap.
void UIRevertMask::Draw(SpriteBatch& batch, const Affine& place, float alpha, DrawOrder order) {
    const Color dark = color.WithAlpha(color.a * alpha);
    const Rect whole = place * Box();
    const float right = whole.x + whole.width, top = whole.y + whole.height;
    const std::vector<Rect> holes = Holes();

    std::vector<float> edges{whole.y, top};
    for (const Rect& hole : holes) {
        for (float y : {hole.y, hole.y + hole.height}) edges.push_back(std::clamp(y, whole.y, top));
    }
    std::sort(edges.begin(), edges.end());
    for (size_t i = 0; i + 1 < edges.size(); i++) {
        const float y = edges[i], height = edges[i + 1] - y;
        float x = whole.x;
        auto darkenUpTo = [&](float end) {
            if (end > x && height > 0) batch.AddBox({x, y, end - x, height}, {}, dark, order);
        };
        for (const Rect& hole : holes) {
            if (y < hole.y || y >= hole.y + hole.height) continue;
            darkenUpTo(std::min(hole.x, right));
            x = std::max(x, hole.x + hole.width);
        }
        darkenUpTo(right);
    }
    if (!sprite) return;
    const float scale = Canvas::ScaleFor(Ui::ScreenSize());
    for (const Rect& hole : holes) {
        auto overlaps = [&](const Rect& other) { return hole.Overlaps(other); };
        if (std::count_if(holes.begin(), holes.end(), overlaps) > 1)
            continue;  // its edge would darken the other hole
        SpriteLook look{.color = dark, .mode = SpriteMode::Sliced};
        look.size = Vector2{hole.width, hole.height} * (1 / scale);
        const Vector2 middle{hole.x + hole.width / 2, hole.y + hole.height / 2};
        const Affine there = Affine::Of(middle, 0, {scale, scale});
        batch.Add(*sprite, there, look, order);
        if (!rim || color.a == 0) continue;
        look.color = Color().WithAlpha(alpha);
        batch.Add(*rim, there, look, order);
    }
}

}  // namespace vobrk
