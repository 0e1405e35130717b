#include "game/account/connection/TutorialMenuMgr.h"
#include "game/account/runs/DeepDarkSave.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/panels/modes/tower/NewDeepDarkNotification.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/Confirm.h"

namespace vobrk {

namespace {

// Asks whether to continue a run in the deep dark that the player has left, or to give it up.
class NewDeepDarkLoadNotification : public BaseUIPanel {
public:
    void ShowWithParams(int level, std::string time) {
        Show();
        levelText->text = Utils::FormatTerm("层数：<color=#FFFFFF>{0}</color>", level);
        timeText->text = Utils::FormatTerm("时间：<color=#FFFFFF>{0}</color>", time);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        loadBtn->SetClick([this] { OnLoadArchive(); });
        deleteBtn->SetClick([this] {
            Confirm("放弃攀登", [this] {
                deepDarkSave->giveUp();
                ShowStart();
                Hide();
            });
        });
    }

private:
    EL(Button, closeBtn);
    EL(Button, loadBtn);
    EL(Button, deleteBtn);
    EL(Label, levelText);
    EL(Label, timeText);

    void OnLoadArchive() {
        if (!WasDeepDarkLeft()) return;
        if (!deepDarkSave->exists() || !(SceneName::IsLobby() || SceneName::IsRoom()))
            return TutorialMenuMgr::CheckReconnectRoom();
        if (deepDarkSave->goOn()) return;
        ShowStart();
        Hide();
    }
    static void ShowStart() {
        if (auto* panel = UIPanelManager::GetPanel<NewDeepDarkNotification>()) panel->SetStartBtn();
    }
};

const auto registered = PanelClass<NewDeepDarkLoadNotification>().Sample(12, "00:10:24");

}  // namespace

}  // namespace vobrk
