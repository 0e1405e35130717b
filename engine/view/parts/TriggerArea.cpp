#include "engine/view/parts/TriggerArea.h"

#include "engine/base/Kept.h"
#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<TriggerArea> registered;
Kept<std::vector<TriggerArea*>> switchedOn{Lifetime::Process};
}  // namespace

std::vector<TriggerArea*> TriggerArea::Touching(const Rect& box, int layerMask) {
    std::vector<TriggerArea*> found;
    for (TriggerArea* area : *switchedOn) {
        if (!(layerMask >> area->Owner()->layer & 1)) continue;
        Affine place = area->Owner()->Place();
        bool touches =
            std::ranges::any_of(area->boxes, [&](const Rect& part) { return (place * part).Overlaps(box); });
        if (touches) found.push_back(area);
    }
    return found;
}

void TriggerArea::ReadFields(FieldReader& reader) {
    std::vector<std::vector<float>> rows;
    if (!reader.Read("boxes", rows)) return;
    boxes.clear();
    for (auto& row : rows) {
        if (row.size() != 4) reader.Fail("a box has x, y, width and height");
        boxes.push_back({row[0], row[1], row[2], row[3]});
    }
}

void TriggerArea::OnEnable() { switchedOn->push_back(this); }
void TriggerArea::OnDisable() { std::erase(*switchedOn, this); }

}  // namespace vobrk
