#include "game/view/skins/BaseSkinController.h"

#include "engine/world/FieldReader.h"
#include "game/app/SpriteManager.h"
#include "game/view/characters/AnimatorClips.h"

namespace vobrk {

void BaseSkinController::ReadFields(FieldReader& reader) {
    reader.Read("spriteRendererArray", spriteRendererArray);
    reader.Read("animatorArray", animatorArray);
}

void BaseSkinController::Init(const BaseCloneData& baseCloneData) {
    skinRow = baseCloneData.skinRow;
    if (skinRow && SpritePaths(*skinRow).empty()) skinRow = nullptr;
    if (!skinRow) return;
    if (!std::exchange(isBaseKnown, true)) {
        for (auto& renderer : spriteRendererArray)
            baseSpriteArray.push_back(renderer ? renderer->sprite : nullptr);
        for (auto& animator : animatorArray)
            baseRuntimeAnimatorControllerArray.push_back(animator ? animator->Controller() : nullptr);
    }
    const Paths& sprites = SpritePaths(*skinRow);
    for (size_t i = 0; i < std::min(sprites.size(), spriteRendererArray.size()); i++) {
        if (spriteRendererArray[i])
            spriteRendererArray[i]->sprite = SpriteManager::LoadSpriteForce(sprites[i]);
    }
    const Paths& animators = AnimatorPaths(*skinRow);
    for (size_t i = 0; i < animatorArray.size() && !animators.empty(); i++) {
        if (!animatorArray[i]) continue;
        animatorArray[i]->SetController(
            Utils::LoadController(animators[std::min(i, animators.size() - 1)]));  // or the last one
    }
}

void BaseSkinController::ResetObj() {
    for (size_t i = 0; i < baseSpriteArray.size(); i++) {
        if (spriteRendererArray[i]) spriteRendererArray[i]->sprite = baseSpriteArray[i];
    }
    for (size_t i = 0; i < baseRuntimeAnimatorControllerArray.size(); i++) {
        if (animatorArray[i]) animatorArray[i]->SetController(baseRuntimeAnimatorControllerArray[i]);
    }
}

}  // namespace vobrk
