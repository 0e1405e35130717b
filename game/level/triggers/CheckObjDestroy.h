#pragma once
#include <functional>
#include <vector>

#include "engine/base/LvVector2.h"
#include "engine/base/Ref.h"

namespace vobrk {

class IListenDestroy;
class SceneObject;

// Waits until all objects of a group are destroyed, and those that they have made. Then whatever they list
// under "DestroyActive" appears and is waited for too. What holds this ends the waiting when it lets go.
class CheckObjDestroy : public Object {
public:
    using Callback = std::function<void(const LvVector2& lastDestroyPos)>;
    explicit CheckObjDestroy(Callback onAllDestroy) : onAllDestroy(std::move(onAllDestroy)) {}

    bool isClear = true;                                        // the first group is the last
    bool isDisable = false;                                     // waits no more
    std::function<void(IListenDestroy&)> onAddCheckDestroyObj;  // one more is waited for

    void AddObj(IListenDestroy& obj);
    // Those of them that can be waited for.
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
