#include "game/panels/profile/card/OpenCheckCharacterView.h"

#include "engine/base/Kinds.h"
#include "engine/ui/Widget.h"
#include "game/online/QuillonNetwork.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

static const Kinds<Component>::Of<OpenCheckCharacterView> registered;

void OpenCheckCharacterView::Awake() {
    Instance = this;
    auto* picture = GetComponent<Widget>();
    if (!picture) picture = Owner()->AddComponent<Button>();
    picture->AddClick([this] {
        if (!sendMessage.empty() && sendMessage == QuillonNetwork::player().UserId)
            UIPanelManager::ShowPanel("CheckCharacterNotification", sendMessage);
    });
}

}  // namespace vobrk
