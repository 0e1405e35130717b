#include "engine/view/parts/Camera.h"

#include "engine/base/Kinds.h"
#include "engine/view/ColorText.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<Camera> registered;
}

Camera* Camera::Main() { return main && main->IsActiveAndEnabled() ? main.Get() : nullptr; }

Affine Camera::ToScreen(Vector2 screenSize) const {
    float scale = screenSize.y / (2 * orthographicSize);
    Vector2 center = Owner()->Position() + offset;
    return {{scale, 0}, {0, scale}, screenSize * framing - center * scale};
}

void Camera::LateUpdate() {
    if (follow) Owner()->SetPosition(follow->Position());
}

void Camera::ReadFields(FieldReader& reader) {
    reader.Read("follow", follow);
    reader.Read("size", orthographicSize);
    ReadColor(reader, "background", background);
}

}  // namespace vobrk
