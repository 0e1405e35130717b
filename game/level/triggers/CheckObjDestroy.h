#pragma once
#include <functional>
#include <vector>

#include "engine/base/LvVector2.h"
#include "engine/base/Ref.h"

namespace vobrk {

class IListenDestroy;
class SceneObject;

// Waits until all objects of a group are destroyed, and also those that they have made. Then the objects
// listed under their "DestroyActive" appear, and it waits for these too. Destroying this ends the waiting.
class CheckObjDestroy : public Object {
public:
    using Callback = std::function<void(const LvVector2& lastDestroyPos)>;
    explicit CheckObjDestroy(Callback onAllDestroy) : onAllDestroy(std::move(onAllDestroy)) {}

    bool isClear = true;                                        // calls back only once, after the first group
    bool isDisable = false;                                     // no longer waits
    std::function<void(IListenDestroy&)> onAddCheckDestroyObj;  // others have added an object

    void AddObj(IListenDestroy& obj);
    // Adds those that can be waited for.
    void AddObjects(const std::vector<SceneObject*>& objects);

private:
    void OnAddCheckDestroyObj(IListenDestroy& obj);
    void OnObjDestroy(IListenDestroy& obj);
    void ActivateNext();

    Callback onAllDestroy;
    std::vector<IListenDestroy*> objList;
    std::vector<Ref<SceneObject>> distroyActiveObj;
    LvVector2 lastDestroyPos;
};

}  // namespace vobrk
