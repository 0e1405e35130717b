#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/FieldReader.h"
#include "game/app/SpriteManager.h"
#include "game/battle/Looks.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

// Shows a plain object, which has a NormalPrefabInit, as its row says.
class NormalPrefabLook : public Component, public IPrefabLook {
public:
    void Init(const PrefabInitConfigRow& row) override {
        if (spriteRenderer && !row.Value3.empty()) {
            spriteRenderer->sprite = SpriteManager::LoadSpriteForce(row.Value3);
        }
        if (!animator || row.Value4.empty()) return;
        Contained(row.ID, [&] {
            animator->SetController(ParceloManager::Instance()->LoadSync<AnimatorController>(
                row.Value4, UnloadChoice::UnloadWhenSceneChange));
        });
    }

protected:
    void ReadFields(FieldReader& reader) override {
        reader.Read("spriteRenderer", spriteRenderer);
        reader.Read("animator", animator);
    }

private:
    Ref<SpriteRenderer> spriteRenderer;
    Ref<Animator> animator;
};
static const Kinds<Component>::Of<NormalPrefabLook> registered;

}  // namespace vobrk
