#include "engine/view/parts/Camera.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<Camera> registered;

// What is smaller than the view stands in its middle.
float Within(float bound, float place, float seen) {
    if (bound == 0) return place;
    const float reach = std::max(bound - seen, 0.0f) / 2;
    return std::clamp(place, -reach, reach);
}
}

Camera* Camera::Main() { return main && main->IsActiveAndEnabled() ? main.Get() : nullptr; }

Affine Camera::ToScreen(Vector2 screenSize) const {
    float scale = screenSize.y / (2 * orthographicSize);
    Vector2 center = Owner()->Position();
    center = Vector2{Within(bounds.x, center.x, screenSize.x / scale),
                     Within(bounds.y, center.y, screenSize.y / scale)} +
             offset;
    return {{scale, 0}, {0, scale}, screenSize * framing - center * scale};
}

void Camera::LateUpdate() {
    if (follow) Owner()->SetPosition(follow->Position());
}

void Camera::ReadFields(FieldReader& reader) {
    reader.Read("follow", follow);
    reader.Read("size", orthographicSize);
    reader.Read("bounds", bounds);
    ReadColor(reader, "background", background);
}

}  // namespace vobrk
