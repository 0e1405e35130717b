#include <array>

#include "engine/base/Log.h"
#include "game/core/LockvaneExtensions.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/view/effects/ViewObjects.h"
#include "game/view/effects/WarningSetSpriteRenderer.h"

namespace vobrk {

namespace {

class Marker : public IMarker {
public:
    explicit Marker(const char* path) : path(path) {}
    ~Marker() override { ViewObjects::ReturnGameObject(object.Get()); }

    void SetRect(const LvVector2& size, const LvVector2& center, FP rotation) override {
        With<RectWarningSetSpriteRenderer>([&](auto& marker) { marker.SetWarning(size, center, rotation); });
    }
    void SetCircle(FP diameter, const LvVector2& center) override {
        With<CircleWarningSetSpriteRenderer>([&](auto& marker) { marker.SetWarning(diameter, center); });
    }
    void SetLine(FP length, const LvVector2& center, FP rotation) override {
        With<LineWarningSetSpriteRenderer>([&](auto& marker) { marker.SetWaning(length, center, rotation); });
    }
    void SetSector(FP radius, const LvVector2& center, int attackAngle) override {
        With<SectorWarningSetSpriteRenderer>(
            [&](auto& marker) { marker.SetWarning(radius, center, attackAngle); });
    }
    void SetHolder(const PropertyHolder& holder) override {
        With<SpriteTypeWarningSetSpriteRenderer>([&](auto& marker) { marker.SetWarning(holder); });
    }
    void SetParent(const SceneObject* parent) override {
        // While missed ticks are caught up on, entities aren't shown where they are. Without this the marker
        // would be misplaced by the same distance.
        if (LockvaneManager::IsReconnecting()) ShowWhereItIs(parent);
        With<WarningSetSpriteRenderer>(
            [&](auto& marker) { marker.Owner()->SetParent(const_cast<SceneObject*>(parent)); });
    }
    void SetHeight(const PropertyHolder* holder, const LvVector2& pos) override {
        With<WarningSetSpriteRenderer>(
            [&](auto& marker) { marker.SetHeight(holder, LockvaneExtensions::ToVector2(pos)); });
    }
    void PlayEffectAnim(FP seconds) override {
        With<WarningSetSpriteRenderer>([&](auto& marker) { marker.PlayEffectAnim(seconds.AsFloat()); });
    }
    void Show(bool isShow) override {
        if (isShow || object)
            With<WarningSetSpriteRenderer>([&](auto& marker) { marker.Owner()->SetActive(isShow); });
    }

private:
    static void ShowWhereItIs(const SceneObject* object) {
        for (; object; object = object->Parent())
            if (auto* place = object->GetComponent<LvTransform2D>()) return place->ForceSetPosition();
    }

    // An error here mustn't stop the skill that warns.
    template <class Shape, class Work>
    void With(Work work) {
        Contained("warning marker", [&] {
            if (!object) {
                object = ViewObjects::LoadSyncAndInstantiate(path);
                object->SetActive(false);
            }
            if (auto* shape = object->GetComponent<Shape>()) work(*shape);
        });
    }

    const char* path;
    Ref<SceneObject> object;
};

}  // namespace

std::unique_ptr<IMarker> MakeMarker(IMarker::Shape shape) {
    static constexpr std::array paths{"^^RectWarningEffect.prefab", "^^CircleWarningEffect.prefab",
                                      "^^LineWarningEffect.prefab", "^^SpriteTypeWarningEffect.prefab",
                                      "^^SectorWarningEffect.prefab"};
    return std::make_unique<Marker>(paths.at(static_cast<size_t>(shape) - 1));
}

}  // namespace vobrk
