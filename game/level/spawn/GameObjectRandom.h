#pragma once
#include <vector>

#include "engine/base/Ref.h"
#include "engine/world/Component.h"

namespace vobrk {

// Chooses one of several things in a scene, the same for all players. They begin switched off, because a
// thing that the simulation has already taken in would still block the way after it was switched off.
class GameObjectRandom : public Component {
public:
    // Chooses for the whole scene, when play begins.
    static void ChooseAll();

protected:
    // objects (links), probabilities (in percent)
    void ReadFields(FieldReader& reader) override;

private:
    void SetData(int index);

    std::vector<Ref<SceneObject>> objList;
    std::vector<int> randomProbabilities;
};

}  // namespace vobrk
