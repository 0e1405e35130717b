#include <algorithm>
#include <array>

#include "engine/base/Kinds.h"
#include "engine/base/Log.h"
#include "engine/ui/Tween.h"
#include "engine/view/parts/Animator.h"
#include "engine/view/parts/SpriteRenderer.h"
#include "game/battle/Looks.h"
#include "game/battle/drops/GoldItem.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/IPoolObj.h"
#include "game/core/LockvaneExtensions.h"
#include "game/core/ParceloManager.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/view/objects/CollectPlaces.h"
#include "game/view/objects/GroundPicture.h"

namespace vobrk {

using LockvaneExtensions::ToVector2;

namespace {

constexpr std::array rarityColors{Color{1, 1, 1}, Color{0.3f, 0.61f, 0.94f}, Color{0.66f, 0.38f, 0.94f},
                                  Color{0.95f, 0.63f, 0.24f}, Color{0.89f, 0.23f, 0.23f}};

// A thing that lies on the ground. Its child "Sprite" flies in and out, and the colour of the child "Glow",
// if there is one, tells how rare it is.
class PickupLook : public Component, public IPickupLook, public IPoolObj {
public:
    void ShowRow(const Row& row) override {
        Contained("pickup", [&] {
            if (auto* glow = Owner()->Find("Glow")) {
                const size_t rarity = std::clamp<size_t>(row.rarity, 0, rarityColors.size() - 1);
                glow->GetComponent<SpriteRenderer>()->color = rarityColors[rarity];
            }
            SceneObject* shown = Shown();
            auto* renderer = shown->GetComponent<SpriteRenderer>();
            if (renderer && !row.sprite.empty()) ShowOnGround(*renderer, row.sprite);
            auto* animator = shown->GetComponent<Animator>();
            if (!animator || row.animator.empty()) return;
            animator->SetController(ParceloManager::Instance()->LoadSync<AnimatorController>(
                row.animator, UnloadChoice::UnloadWhenSceneChange));
        });
    }

    // Flies in an arc. Below it the glow grows meanwhile.
    void FlyFrom(const LvVector2& from, FP seconds) override {
        if (LockvaneManager::IsReconnecting()) return;
        if (auto* place = GetComponent<LvTransform2D>()) place->ForceSetPosition();
        const Vector2 way = ToVector2(from) - Owner()->Position();
        const float top = std::max(way.y, 0.0f) + 1;
        Fly(seconds, [=, glow = Owner()->Find("Glow")](float share) {
            if (glow) glow->localScale = {share, share};
            constexpr float Rise = 1 / 3.0f;
            const float height = share < Rise ? way.y + (top - way.y) * Eased(Ease::OutQuad, share / Rise)
                                              : top * (1 - Eased(Ease::InQuad, (share - Rise) / (1 - Rise)));
            return Vector2{way.x * (1 - share), height};
        });
    }
    // Shrinks on its way, so that a heap of things doesn't hide the player who collects them.
    void FlyTo(PropertyHolder& collector, FP seconds) override {
        if (LockvaneManager::IsReconnecting()) return;
        const auto& amount = GetComponent<SoulItem>() ? collectPlaces->energy : collectPlaces->gold;
        const bool isShown = collector.isLocalPlayer() && amount && GetComponent<GoldItem>();
        Fly(seconds, [this, isShown, amount, collector = Ref<SceneObject>(collector.Owner())](float share) {
            Shown()->localScale = scale * (1 - 0.75f * share);
            if (!collector) return Vector2();
            const Vector2 end = isShown ? amount() : collector->Position();
            return (end - Owner()->Position()) * (share * share);
        });
    }

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override {
        if (flight) flight->Kill();
        Shown()->localPosition = rest;
        Shown()->localScale = scale;
        if (auto* glow = Owner()->Find("Glow")) glow->localScale = {1, 1};
        WakeLate();
    }

protected:
    void Awake() override {
        rest = Shown()->localPosition;
        scale = Shown()->localScale;
        item = GetComponent<IThrowForSinglePlayer>();
    }

    // Hides things that lie there for another player. It hides only the picture, since the simulation still
    // needs the object.
    void LateUpdate() override {
        const bool isHidden = item && !ThrowForSinglePlayerUtils::CanLocalPlayerSee(*item);
        if (!isHidden) RestLate();  // nothing will change, and hundreds of things lie about
        if (std::exchange(wasHidden, isHidden) == isHidden) return;
        Shown()->SetActive(!isHidden);
        if (auto* glow = Owner()->Find("Glow")) glow->SetActive(!isHidden);
    }

private:
    SceneObject* Shown() const {
        SceneObject* sprite = Owner()->Find("Sprite");
        return sprite ? sprite : Owner()->Find("Render");
    }
    void Fly(FP seconds, std::function<Vector2(float share)> offset) {
        if (flight) flight->Kill();
        SceneObject* shown = Shown();
        shown->localPosition = rest + offset(0);
        flight = Tween::Share(this, seconds.AsFloat(),
                              [=, this](float share) { shown->localPosition = rest + offset(share); });
        flight->SetEase(Ease::Linear);
    }

    Vector2 rest, scale;
    TweenPtr flight;
    const IThrowForSinglePlayer* item = nullptr;  // may be null
    bool wasHidden = false;
};
const Kinds<Component>::Of<PickupLook> registered;

}  // namespace

}  // namespace vobrk
