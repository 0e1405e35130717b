#include "game/session/developer/DebugManager.h"

#include "engine/base/Kinds.h"
#include "engine/world/World.h"
#include "game/session/developer/DebugExtension.h"
#include "game/ui/console/GuiConsole.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<DebugManager> registered;
}

void DebugManager::Open() {
    static Ref<SceneObject> row;
    if (row) return;
    row = World::Instantiate("^^DebugManager.prefab");
    World::KeepAcrossScenes(row.Get());
}

void DebugManager::Awake() {
    BindElements(Owner());
    // These consoles listen from now on, shown or not.
    GuiConsole::Get<LogGuiConsole>();
    GuiConsole* messages = NetGuiConsole::Instance();
    more->SetActive(false);
    firstBtn->AddClick([this] { more->SetActive(!more.Object()->IsActive()); });
    messagesBtn->AddClick([messages] { messages->Show(!messages->IsShown()); });
    castsBtn->AddClick([this] { DebugExtension::ShowCasts(isShowingCasts = !isShowingCasts); });
}

}  // namespace vobrk
