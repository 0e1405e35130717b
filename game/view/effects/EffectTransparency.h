#pragma once
#include <vector>

#include "engine/world/SceneObject.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

class PropertyHolder;
class SpriteRenderer;

// Part of an effect that the player may want to see less of.
class EffectTransparency : public Component, public IPoolObj {
public:
    void SetTransparency(int transparency);  // percent; 0 hides it, unless the template forbids that
    void AddOrder();                         // in front of the others' effects

    // Applies the player's settings, which differ for their own effects and for those of others.
    static void ShowAndHideEffect(const PropertyHolder* holder, const SceneObject& effect);
    static void ReadSettings();

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;  // the next one to use it may have another setting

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
    std::vector<Part> parts;  // as in the template
    int minTransparency = 0;
};

}  // namespace vobrk
