#pragma once
#include <optional>

#include "engine/view/Shapes.h"
#include "engine/world/Component.h"

namespace vobrk {

class SceneObject;

// Decides what part of the scene is seen. It stays on its target but shows nothing beyond its borders. The
// camera that was switched on last counts.
class Camera : public Component {
public:
    static Camera* Main();

    Ref<SceneObject> follow;        // none: it stays where it is
    float orthographicSize = 7.5f;  // half of the height that is seen, in units
    Vector2 framing{0.5f, 0.5f};    // where on the screen the target stands, as shares
    bool glidesToNext = false;      // once, it glides to its next target instead of being there at once
    Ref<SceneObject> borders;       // its place and scale are the box that may be seen; none: no end
    Vector2 offset;                 // moved by this much more, for a moment: shaking
    Color background{0.05f, 0.05f, 0.08f};

    // Between places of the scene and of the screen, which count from its lower left corner.
    Affine ToScreen(Vector2 screenSize) const;

protected:
    // follow, size, borders, background
    void ReadFields(FieldReader& reader) override;
    void OnEnable() override { main = this; }

private:
    // After everything that moves what it follows.
    int UpdateOrder() const override { return 1000; }
    void LateUpdate() override;
    Vector2 WithinBorders(Vector2 center, Vector2 seen) const;

    Ref<SceneObject> followed;  // in the last frame
    Vector2 behind;             // what is left of the way to it

    inline static Ref<Camera> main;
};

}  // namespace vobrk
