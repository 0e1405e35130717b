#pragma once
#include <functional>

namespace vobrk {

class SceneObject;

// Stands in a level for an object that it makes later.
class IObjChangeForTimeline {
public:
    virtual ~IObjChangeForTimeline() = default;
    std::function<void(SceneObject& created)> onCreateObj;
};

// The same, and lists of objects name the made one from then on.
class IObjChange : public IObjChangeForTimeline {};

}  // namespace vobrk
