#include "engine/ui/parts/CustomBar.h"

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<CustomBar> registered;
}

void CustomBar::ReadFields(FieldReader& reader) { reader.Read("horizontal", isHorizontal); }

void CustomBar::SetBar(float value) {
    Wake();
    GetComponent<Widget>()->sizeDelta = full * (isHorizontal ? Vector2{value, 1} : Vector2{1, value});
}

}  // namespace vobrk
