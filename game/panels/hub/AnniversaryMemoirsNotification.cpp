#include "engine/base/Kinds.h"
#include "game/ui/SubPanel.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

// Leads to the memoirs, which tell what the account has done since its first day.
class AnniversaryMemoirsNotification : public BaseSubPanel {
public:
    EL(Button, enterBtn);

protected:
    void Awake() override {
        BaseSubPanel::Awake();
        enterBtn->AddClick([] { UIPanelManager::ShowPanel("NewMemoirsNotification"); });
    }
};

static const Kinds<Component>::Of<AnniversaryMemoirsNotification> registered;

}  // namespace vobrk
