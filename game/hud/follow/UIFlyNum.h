#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/ui/Tween.h"
#include "engine/world/Component.h"
#include "game/core/IPoolObj.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

class Widget;

// Lets texts fly from its object, a few at a time. Their template, a Label with a GlidroSequence, says how
// they look and move.
class UIFlyText : public Component, public IPoolObj {
public:
    GameObjectType gameObjectType = GameObjectType::Normal;  // by which all there are counted

    // Adds to the template's movement. None flies when there are too many, or while missed ticks are run.
    using SequenceAddition = std::function<void(Widget& text, Tween& sequence)>;
    void FlyText(const std::string& text, const SequenceAddition& sequenceAddition = {});

    void PoolStartImmediately() override {}
    void PoolStart() override {}
    void ResetObj() override;

protected:
    // flying (the template's address), maxText
    void ReadFields(FieldReader& reader) override;
    void OnDestroy() override { ResetObj(); }

private:
    Vector2 FreePlaceFor(const Widget& label) const;
    void Land(SceneObject* object);

    std::string cloneObjPathName;
    int maxText = 5;
    std::vector<Ref<SceneObject>> usingTextSequence;  // those that fly, the oldest first
};

// Numbers; each kind is written in its own way.
class UIFlyNum : public UIFlyText {
public:
    void FlyNum(int num, const SequenceAddition& sequenceAddition) { FlyText(TextOf(num), sequenceAddition); }

protected:
    virtual std::string TextOf(int num) const;
};
class UIFlyDamgeNormalNum : public UIFlyNum {
    std::string TextOf(int num) const override;
};
class UIFlyDamgeCritNum : public UIFlyNum {
    std::string TextOf(int num) const override;
};

}  // namespace vobrk
