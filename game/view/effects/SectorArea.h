#pragma once
#include <vector>

#include "engine/view/Shapes.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

class SpriteRenderer;

// Shows a sector of a circle as a filled shape that opens to the right.
class SectorAreaView : public Component {
public:
    void CreateSprite(float radius, float angle, Color color);

protected:
    void ReadFields(FieldReader& reader) override;

private:
    Ref<SpriteRenderer> _renderer;
};

// A sector in which views look for things. The simulation has casts of its own.
class SectorArea : public Component {
public:
    void Init() { RefreshView(); }
    void RefreshView();

    Vector2 CenterPos() const;
    Vector2 Dir() const;  // the middle of the sector
    bool IsInArea(Vector2 pos) const;
    // Finds objects with colliders on these layers whose places are in the sector.
    std::vector<SceneObject*> CanFindTargets(int layerMask) const;
    SceneObject* CanFindTarget(int layerMask) const;  // the first one, or null

protected:
    void ReadFields(FieldReader& reader) override;

private:
    Ref<SceneObject> _centerTrans, _dirTrans;
    float _angles = 0;  // from side to side, in degrees
    float _radius = 0;
    Ref<SectorAreaView> _view;
    Color _viewColor{1, 0, 0, 1};
};

}  // namespace vobrk
