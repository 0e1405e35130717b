#include "engine/ui/parts/AutoSetTextSize.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<AutoSetTextSize> registered;
}

void AutoSetTextSize::ReadFields(FieldReader& reader) {
    reader.Read("widthFirst", isExtenWidthFirst);
    reader.Read("maxWidth", maxWidth);
    reader.Read("maxHeight", maxHeight);
    reader.Read("atOnce", setPreferredSizeAwake);
    reader.Read("frames", referenceRectArray);
    reader.Read("modes", referenceSetModeArray);
    reader.Read("minSizes", referenceMinSize);
}

void AutoSetTextSize::Awake() {
    firstTextSizeDelta = GetComponent<Widget>()->sizeDelta;
    if (setPreferredSizeAwake) AutoSet(false);
    referenceSetModeArray.resize(referenceRectArray.size());
    referenceMinSize.resize(referenceRectArray.size(), {-1, -1});
    for (auto& frame : referenceRectArray)
        offsetSizeDeltaArray.push_back(frame->sizeDelta - GetComponent<Widget>()->sizeDelta);
}

void AutoSetTextSize::AutoSet(bool isSetReferenceRectTransform) {
    Wake();
    Widget& text = *GetComponent<Widget>();
    if (isExtenWidthFirst) {
        text.sizeDelta.x = std::min(maxWidth, text.PreferredWidth());
        text.sizeDelta.y = text.PreferredHeight();
    } else {
        text.sizeDelta.y = std::min(maxHeight, text.PreferredHeight());
        text.sizeDelta.x = text.PreferredWidth();
    }
    for (size_t i = 0; isSetReferenceRectTransform && i < referenceRectArray.size(); i++) {
        if (referenceRectArray[i]) referenceRectArray[i]->sizeDelta = CalculateRenferenceSize(i);
    }
}

Vector2 AutoSetTextSize::CalculateRenferenceSize(size_t frame) const {
    // The side that doesn't follow the text keeps the size that it had at first.
    ReferenceSetMode mode = referenceSetModeArray[frame];
    Vector2 size = GetComponent<Widget>()->sizeDelta + offsetSizeDeltaArray[frame];
    Vector2 first = firstTextSizeDelta + offsetSizeDeltaArray[frame];
    Vector2 least = referenceMinSize[frame];
    return {mode == ReferenceSetMode::OnlyHeight ? first.x : std::max(size.x, least.x),
            mode == ReferenceSetMode::OnlyWidth ? first.y : std::max(size.y, least.y)};
}

}  // namespace vobrk
