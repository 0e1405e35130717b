#include "engine/view/parts/Renderer.h"

#include "engine/view/ColorText.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

void Renderer::ReadFields(FieldReader& reader) {
    if (const Json* layer = reader.Find("layer")) {
        sortingLayer = SortingLayers::Find(layer->Text());
        if (sortingLayer < 0) layer->Fail("there is no sorting layer " + layer->Text());
    }
    reader.Read("order", sortingOrder);
    ReadColor(reader, "color", color);
}

}  // namespace vobrk
