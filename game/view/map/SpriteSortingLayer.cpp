/*
 * Links the enum to the engine's sorting layers by name in both directions, so renaming a value
 * here also requires a sorting layer of that name.
 */
#include "game/view/map/SpriteSortingLayer.h"

#include "engine/base/EnumName.h"
#include "engine/view/parts/Renderer.h"
#include "game/core/Collections.h"

namespace vobrk {

void SpriteSortingLayerUtil::SetSpriteSortingLayer(Renderer& renderer, SpriteSortingLayer layer) {
    renderer.sortingLayer = SortingLayers::Find(EnumName(layer));
}

SpriteSortingLayer SpriteSortingLayerUtil::GetSpriteSortingLayer(const Renderer& renderer) {
    return Utils::ToEnum<SpriteSortingLayer>(SortingLayers::NameOf(renderer.sortingLayer));
}

}  // namespace vobrk
