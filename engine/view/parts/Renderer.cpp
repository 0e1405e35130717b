#include "engine/view/parts/Renderer.h"

#include "engine/view/ColorText.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

void Renderer::SetMaterial(const Material* shared) {
    material = shared;
    own.reset();
}

Shading& Renderer::OwnShading() {
    if (!own) {
        own = std::make_unique<Shading>();
        if (material) *own = *material;
    }
    return *own;
}

Color Renderer::Shaded(Color shown) const {
    const Shading* shading = ShadingNow();
    return Faded(shading ? shading->Of(shown) : shown);
}

void Renderer::OnEnable() { Stage::Show(*this); }
void Renderer::OnDisable() { Stage::Hide(*this); }

void Renderer::ReadFields(FieldReader& reader) {
    if (const Json* layer = reader.Find("layer")) {
        sortingLayer = SortingLayers::Find(layer->Text());
        if (sortingLayer < 0) layer->Fail("there is no sorting layer " + layer->Text());
    }
    reader.Read("order", sortingOrder);
    ReadColor(reader, "color", color);
    if (reader.Read("material", kept)) SetMaterial(kept.get());
}

}  // namespace vobrk
