#pragma once
#include <vector>

#include "engine/view/Shapes.h"
#include "engine/world/Component.h"

namespace vobrk {

// A part of the scene that views want to know they are in, like raised ground. Made of boxes in its object's
// units; the simulation doesn't see it.
class TriggerArea : public Component {
public:
    std::vector<Rect> boxes;

    // Those that this box of the scene touches, once each. Bit n of the mask stands for objects of layer n.
    static std::vector<TriggerArea*> Touching(const Rect& box, int layerMask);

protected:
    // boxes: [[x, y, width, height], ...] from their lower left corners
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace vobrk
