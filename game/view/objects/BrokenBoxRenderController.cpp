/*
 * Changes the look of a box as it takes damage. Awake finds the box's data and sprite renderer and
 * listens for its health to reach zero. Until then ShowBroken picks a sprite by the share of
 * health lost; at zero Break gives the animator the breaking animation. Both try the key for the
 * current difficulty first and then the plain one.
 */
#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "engine/world/SerializeData.h"
#include "game/app/SpriteManager.h"
#include "game/battle/Looks.h"
#include "game/battle/damage/Health.h"
#include "game/config/tables/SceneObjects.h"
#include "game/core/ParceloManager.h"
#include "game/core/SerializeDataKey.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/view/characters/AnimatorClips.h"

namespace vobrk {

namespace {

// A box whose data name a sprite for each stage of damage, and an animation for its end.
class BrokenBoxRenderController : public Component, public IBoxLook {
public:
    void ShowBroken(int curHP, int maxHP) override {
        auto stages = data->FindAll(LookKey(SerializeDataKey::SpritePathKey));
        if (stages.empty()) stages = data->FindAll(SerializeDataKey::SpritePathKey);
        if (stages.empty() || !sr) return;
        const float lost = 1 - static_cast<float>(curHP) / static_cast<float>(maxHP);
        // With 4 stages and 50 of 100 health left, 0.5 * 4 gives stage 2. At zero health it gives
        // 4, which the min below brings back to the last stage, 3. maxHP must not be 0.
        const auto stage = static_cast<size_t>(std::nearbyint(lost * static_cast<float>(stages.size())));
        Contained("box", [&] {
            sr->sprite = SpriteManager::LoadSpriteForce(stages[std::min(stage, stages.size() - 1)]->strValue);
        });
    }

protected:
    void Awake() override {
        // Must be on the same object, as the next line and the other methods use it unchecked.
        data = GetComponent<SerializeData>();
        sr = data->FindObj<SpriteRenderer>("SpriteRenderer");
        if (auto* health = GetComponent<BaseHealth>()) health->onHpZero.Add(Listener<>([this] { Break(); }));
    }

private:
    // Harder runs may have other sprites, under the same key with a number behind it.
    static std::string LookKey(std::string_view key) {
        const int difficulty = RoomCustomDataManager::Instance()->difficulty;
        // Difficulty 2 puts a 3 behind the key; 1 and below use the key as it is.
        return difficulty > 1 ? Text("{0}{1}", key, difficulty + 1) : std::string(key);
    }

    void Break() {
        auto* animator = sr ? sr->GetComponent<Animator>() : nullptr;
        const std::string* path = data->FindValue(LookKey(SerializeDataKey::BrokenAnimatorPathKey));
        if (!path) path = data->FindValue(SerializeDataKey::BrokenAnimatorPathKey);
        auto* health = GetComponent<WallHealth>();
        // The duration comes from the row of a WallHealth, so boxes with another kind of health
        // play no animation here.
        if (!animator || !path || !health || !health->row) return;
        Contained("box", [&] {
            animator->SetController(ParceloManager::Instance()->LoadSync<AnimatorController>(
                *path, UnloadChoice::UnloadWhenSceneChange));
            // The row counts in thousandths: 1500 becomes 1.5.
            Utils::SetAnimatorClipPlayTime(*animator, "brokenSpeed",
                                           static_cast<float>(health->row->DestroyLastTime) / 1000);
        });
    }

    SerializeData* data = nullptr;
    SpriteRenderer* sr = nullptr;
};
const Kinds<Component>::Of<BrokenBoxRenderController> registered;

}  // namespace

}  // namespace vobrk
