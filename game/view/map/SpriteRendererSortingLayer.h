#pragma once
#include <string>

#include "engine/world/SceneObject.h"
#include "game/core/IPoolObj.h"

namespace vobrk {

class SpriteRenderer;

// Sorts a sprite within its layer: the lower a thing stands on the screen, the later it is drawn, so it
// covers what is behind it.
class SpriteRendererSortingLayer : public Component, public IPoolObj {
public:
    struct Data {
        bool isStatic = true;                                   // sorted once, not in each frame
        Ref<SceneObject> referenceTra;                          // sorted by its place; null: by its own
        Ref<SpriteRendererSortingLayer> sortingLayerReference;  // or by the reference of this one
        float referenceOffset = -1;                             // below 0: in front of its reference

        void Save(const SpriteRendererSortingLayer& layer) { *this = layer.data; }
        void SetLayer(SpriteRendererSortingLayer& layer) const;
    };

    const Data& Settings() const { return data; }
    void SetReference(SceneObject* tra, float offset);
    void SetReference(SpriteRendererSortingLayer* layer, float offset);
    void SetIsStatic(bool isStatic);
    void SetSortingOrder();

    static float GetNum(const SceneObject& place);
    static int OrderOf(float num) { return -static_cast<int>(num * 100); }

    void PoolStartImmediately() override {}
    void PoolStart() override { SetSortingOrder(); }
    void ResetObj() override {}

protected:
    // isStatic, reference, referenceOffset
    void ReadFields(FieldReader& reader) override;
    void Start() override;

private:
    void LateUpdate() override { SetSortingOrder(); }
    int UpdateOrder() const override { return 500; }  // after everything has moved

    Data data;
};

}  // namespace vobrk
