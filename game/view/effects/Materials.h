#pragma once
#include <string_view>

#include "engine/view/Material.h"

namespace vobrk {

class Renderer;
class SceneObject;

// Materials that all pictures share, by their keys in the data of the whole program.
class Materials {
public:
    static constexpr std::string_view ImageGrey = "ImageGreyMaterial";
    static constexpr std::string_view ImageWhite = "Sprites_Diffuse Flash";
    static constexpr std::string_view SuperArmor = "SuperArmorMaterial";
    static constexpr std::string_view SkelvBuff = "SkelvBuffShader";

    // Shows the renderer with this material, or as usual if the key is empty. A renderer that already shows
    // the buff `SkelvBuff` keeps its material.
    static void Set(Renderer& renderer, std::string_view key);
};

namespace Utils {

// These apply to all pictures of an object.
void SetGrey(const SceneObject& object);
void SetNormal(const SceneObject& object);

}  // namespace Utils

}  // namespace vobrk
