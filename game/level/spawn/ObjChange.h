#pragma once
#include <functional>

namespace vobrk {

class SceneObject;

// A placeholder in a level for an object that it makes later.
class IObjChangeForTimeline {
public:
    virtual ~IObjChangeForTimeline() = default;
    std::function<void(SceneObject& created)> onCreateObj;
};

// The same. In lists of objects the made one replaces it.
class IObjChange : public IObjChangeForTimeline {};

}  // namespace vobrk
