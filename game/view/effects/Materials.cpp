#include "game/view/effects/Materials.h"

#include "engine/view/parts/Renderer.h"
#include "engine/world/SerializeData.h"

namespace vobrk {

void Materials::Set(Renderer& renderer, std::string_view key) {
    const Material* now = renderer.SharedMaterial();
    if (now && now->name.find(SkelvBuff) != std::string::npos) return;
    SerializeData* shared = GlobalSerializeData::Instance.Get();
    renderer.SetMaterial(shared && !key.empty() ? shared->FindObj<Material>(key) : nullptr);
}

namespace {

void SetBelow(const SceneObject& object, std::string_view key) {
    for (auto* renderer : object.GetComponentsInChildren<Renderer>(true)) Materials::Set(*renderer, key);
}

}  // namespace

void Utils::SetGrey(const SceneObject& object) { SetBelow(object, Materials::ImageGrey); }
void Utils::SetNormal(const SceneObject& object) { SetBelow(object, ""); }

}  // namespace vobrk
