#include "game/hud/guide/GuideTargets.h"

#include "engine/base/Text.h"
#include "engine/world/World.h"
#include "game/panels/lobby/NewLobbyUINotification.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

SceneObject* ElementOf(const std::string& panel, std::string_view name, int index) {
    BaseUIPanel* open = UIPanelManager::GetPanel(panel);
    if (!open || !open->IsShow()) return nullptr;
    const std::string clone = Text("{0}(Clone)", name);  // the items of a list
    for (Widget* widget : open->Owner()->GetComponentsInChildren<Widget>()) {
        const std::string& own = widget->Owner()->name;
        if ((own == name || own == clone) && index-- == 0) return widget->Owner();
    }
    return nullptr;
}

void Press(SceneObject* element) {
    Widget* widget = element && element->IsActive() ? element->GetComponent<Widget>() : nullptr;
    if (widget && widget->interactable) widget->onClick.RaiseToPresent("a lesson's press");
}

bool HasTownMenu() {
    auto* menu = UIPanelManager::GetPanel<NewLobbyUINotification>();
    return menu && menu->IsShow();
}

NewLobbyUINotification& TownMenu() {
    if (!HasTownMenu()) throw std::runtime_error("the town's menu has been closed");
    return *UIPanelManager::GetPanel<NewLobbyUINotification>();
}

SceneObject* WayToRuns() { return HasTownMenu() ? TownMenu().NewLobbyUIBtn(0) : World::Find("StartDoor"); }

}  // namespace vobrk
