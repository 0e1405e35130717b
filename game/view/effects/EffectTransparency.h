#pragma once
#include "engine/world/Component.h"

namespace vobrk {

class PropertyHolder;
class SceneObject;

// On an effect that the player may want to see less of.
class EffectTransparency : public Component {
public:
    void SetTransparency(int transparency);  // percent; 0 hides it, unless the template forbids that
    void AddOrder();                         // in front of the others' effects

    // As the player's settings say it for whoever made the effect.
    static void ShowAndHideEffect(const PropertyHolder* holder, const SceneObject& effect);
    static void ReadSettings();

protected:
    // minTransparency
    void ReadFields(FieldReader& reader) override;

private:
    int minTransparency = 0;
};

}  // namespace vobrk
