#include "engine/platform/SettingsStore.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/hud/touch/AdjustableUI.h"
#include "game/hud/touch/UIMobileControl.h"
#include "game/ui/Toast.h"

namespace vobrk {

namespace {

// Lets the player put the controls of a battle where the thumbs want them.
class CustomButtonNotification : public BaseUIPanel {
protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(AdjustableUI::Select, On(this, &CustomButtonNotification::OnSelected));
        cancelBtn->SetClick([this] { Hide(); });
        defaultBtn->SetClick([] {
            Raise(AdjustableUI::Default);
            Toast("已重置");
        });
        saveBtn->SetClick([this] { OnClickSave(); });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        UIMobileControl::Inset(*buttonArea);
    }

private:
    EL(Box, buttonArea);
    EL(Button, cancelBtn);
    EL(Button, defaultBtn);
    EL(Button, saveBtn);

    void OnSelected(AdjustableUI* control) {
        if (selected) selected->OnSelected(false);
        selected = control;
        control->OnSelected(true);
    }
    void OnClickSave() {
        Raise(AdjustableUI::Save);
        SettingsStore::Default().Save();
        Hide();
        Raise(EventName::UserDataEvent::AdjustableUIApplyChange);
        Toast("保存成功");
    }

    Ref<AdjustableUI> selected;
};

const PanelClass<CustomButtonNotification> registered;

}  // namespace

}  // namespace vobrk
