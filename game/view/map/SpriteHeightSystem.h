#pragma once
#include <functional>
#include <vector>

#include "engine/world/SceneObject.h"
#include "game/core/IPoolObj.h"
#include "game/view/map/SpriteSortingLayer.h"

namespace vobrk {

class SpriteRenderer;

// Raised ground: figures inside this box around its object are drawn on its layer.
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

// Part of a figure. It draws everything that belongs to the figure on the layer of the ground under its feet.
class SpriteHeightSystem : public Component, public IPoolObj {
public:
    std::function<void()> onResetSpriteRenderer;  // after each change of the list

    SpriteSortingLayer GetPosZ() const { return height; }
    std::vector<SpriteRenderer*> spriteRendererList() const;  // only those that still exist
    void AddSpriteRenderer(const std::vector<SpriteRenderer*>& renderers);
    void RemoveSpriteRenderer(const std::vector<SpriteRenderer*>& renderers);
    void ResetSpriteRenderer();  // finds all below its object

    void PoolStartImmediately() override {}
    void PoolStart() override { ResetSpriteRenderer(); }
    void ResetObj() override;

protected:
    void Awake() override { ResetSpriteRenderer(); }

private:
    void LateUpdate() override;
    int UpdateOrder() const override { return 400; }  // after everything that moves the figure
    void SetPosZ();

    std::vector<Ref<SpriteRenderer>> renderers;
    SpriteSortingLayer height = SpriteSortingLayer::Default;
};

}  // namespace vobrk
