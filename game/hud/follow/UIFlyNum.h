#pragma once
#include <deque>
#include <string>

#include "engine/ui/Tween.h"
#include "engine/world/Component.h"
#include "game/core/IPoolObj.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

// Lets texts rise from its object and fade: damage, healing, stars. A few at a time; what they look like is
// its template's matter.
class UIFlyText : public Component, public IPoolObj {
public:
    GameObjectType gameObjectType = GameObjectType::Normal;  // by which all there are counted

    // None when there are too many, or while missed ticks are run.
    SceneObject* FlyText(const std::string& text);

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    // flying (the template's address), maxText
    void ReadFields(FieldReader& reader) override;
    void OnDestroy() override { ResetObj(); }

private:
    struct Flight {
        Ref<SceneObject> object;
        TweenPtr tween;
    };
    void Land(SceneObject* object);

    std::string cloneObjPathName;
    int maxText = 5;
    std::deque<Flight> usingTextSequence;  // the oldest first
};

}  // namespace vobrk
