#pragma once
#include <vector>

#include "engine/world/SceneObject.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

class PropertyHolder;
class SpriteRenderer;

// On an effect that the player may want to see less of.
class EffectTransparency : public Component, public IPoolObj {
public:
    void SetTransparency(int transparency);  // percent; 0 hides it, unless the template forbids that
    void AddOrder();                         // in front of the others' effects

    // As the player's settings say it for whoever made the effect.
    static void ShowAndHideEffect(const PropertyHolder* holder, const SceneObject& effect);
    static void ReadSettings();

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;  // the next one to show it may be seen differently

protected:
    void Awake() override;
    // minTransparency
    void ReadFields(FieldReader& reader) override;

private:
    struct Part {
        Ref<SpriteRenderer> renderer;
        float alpha;
        int layer;
    };
    std::vector<Part> parts;  // as the template has them
    int minTransparency = 0;
};

}  // namespace vobrk
