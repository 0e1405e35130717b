#pragma once
#include <string_view>

#include "engine/view/Material.h"

namespace vobrk {

class Renderer;
class SceneObject;

// The materials that all share, by their keys in the data of the whole run.
class Materials {
public:
    static constexpr std::string_view ImageGrey = "ImageGreyMaterial";
    static constexpr std::string_view ImageWhite = "Sprites_Diffuse Flash";
    static constexpr std::string_view SuperArmor = "SuperArmorMaterial";
    static constexpr std::string_view SkelvBuff = "SkelvBuffShader";

    // Shows the renderer through it; an empty key: as its picture is. One that shows a buff over another's
    // body keeps what it has.
    static void Set(Renderer& renderer, std::string_view key);
};

namespace Utils {

// For all that is seen of an object.
void SetGrey(const SceneObject& object);
void SetNormal(const SceneObject& object);

}  // namespace Utils

}  // namespace vobrk
