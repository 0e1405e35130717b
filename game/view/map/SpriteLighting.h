#pragma once
#include "engine/world/Component.h"

namespace vobrk {

// Marks a scene in which figures carry a light.
class SpriteLighting : public Component {
public:
    static bool IsOn();

protected:
    void OnEnable() override;
    void OnDisable() override;
};

}  // namespace vobrk
