#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/world/Component.h"
#include "engine/world/SceneObject.h"

namespace vobrk {

// Shows a mark on a button while a check of the panel says so. The check runs again at each of the events. A
// helper with others below it shows its mark while one of them does.
//     "parts": [["UIRedImageHelper", {"redImageObj": {"o": "Badge"}}]]
//     helper->Init(EventName::RedImageEvent::Achievement, [] { return HasTreasure(); });
// Marks that belong to the town's tree use a RedDot instead.
class UIRedImageHelper : public Component {
public:
    Ref<SceneObject> redImageObj;

    void Init(std::string_view eventName, std::function<bool()> check);  // first checks after half a second
    void AddListenerMore(std::string_view eventName);
    void SetParentHelper(UIRedImageHelper& helper);
    void UpdateView();
    void Clean();  // forgets everything

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override { LinkChildren(); }
    void OnEnable() override;
    void OnDisable() override;
    void OnDestroy() override { Clean(); }

private:
    void LinkChildren();
    void Show(bool isShown);
    void AllParentUpdate();
    void ParentUpdate();

    std::vector<std::string> listenEventName;
    std::function<bool()> updateViewAction;
    bool redActive = false;
    Ref<UIRedImageHelper> parentHelper;
    std::vector<Ref<UIRedImageHelper>> childHelperList;
};

}  // namespace vobrk
