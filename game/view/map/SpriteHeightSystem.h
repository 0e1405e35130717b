#pragma once
#include <functional>
#include <vector>

#include "engine/world/SceneObject.h"
#include "game/core/IPoolObj.h"
#include "game/view/map/SpriteSortingLayer.h"

namespace vobrk {

class SpriteRenderer;

// Raised ground: whoever stands within this box around its object is drawn on its layer.
class HeightTrigger : public Component {
public:
    SpriteSortingLayer height = SpriteSortingLayer::Default;
    Vector2 size{1, 1};

    // The highest ground at a place of the scene.
    static SpriteSortingLayer At(Vector2 place);

protected:
    // height (a layer's name), size
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override;
    void OnDisable() override;
};

// On a figure: draws all that belongs to it on the layer of the ground under its feet.
class SpriteHeightSystem : public Component, public IPoolObj {
public:
    std::function<void()> onResetSpriteRenderer;  // after each change of the list

    SpriteSortingLayer GetPosZ() const { return height; }
    std::vector<SpriteRenderer*> spriteRendererList() const;  // those that are still there
    void AddSpriteRenderer(const std::vector<SpriteRenderer*>& renderers);
    void RemoveSpriteRenderer(const std::vector<SpriteRenderer*>& renderers);
    void ResetSpriteRenderer();  // all that is below its object now

    void PoolStartImmediately() override {}
    void PoolStart() override { ResetSpriteRenderer(); }
    void ResetObj() override;

protected:
    void Awake() override { ResetSpriteRenderer(); }

private:
    void LateUpdate() override;
    int UpdateOrder() const override { return 400; }  // after all that moves it
    void SetPosZ();

    std::vector<Ref<SpriteRenderer>> renderers;
    SpriteSortingLayer height = SpriteSortingLayer::Default;
};

}  // namespace vobrk
