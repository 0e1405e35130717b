#include "game/panels/settings/ControlSubPanel.h"

#include "game/account/UserDataManager.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

static const Kinds<Component>::Of<ControlSubPanel> registered;

void ControlSubPanel::Awake() {
    BaseSubPanel::Awake();
    LocalSettings& settings = *UserDataManager::Instance();
    joystickTypes.SetButtons({&joystickTypeBtn[0], &joystickTypeBtn[1], &joystickTypeBtn[2]});
    joystickTypes.onSelect = [this, &settings](int type) {
        settings.joystickType = type;
        UpdateJoystickType();
    };
    joystickSlider->onValueChanged.Add(
        Listener<float>([&](float offset) { settings.statickJoystickOffset = offset; }));
    controlBtnSlider->onValueChanged.Add(Listener<float>([&](float offset) {
        settings.clickBtnOffset = offset;
        Raise(EventName::UserDataEvent::AdjustableUIApplyChange);
    }));
    UIUtils::FastSetTipsBtn(*joystickTipsBtn, "摇杆距离提示", "提示");
    UIUtils::FastSetTipsBtn(*controlBtnTipsBtn, "按键距离提示", "提示");
    customButtonBtn->SetClick([] { UIPanelManager::ShowPanel("CustomButtonNotification"); });
    stuckDetachButton->SetClick([this] { OnStuckDetachButtonClick(); });
}

void ControlSubPanel::OnShow() {
    BaseSubPanel::OnShow();
    const LocalSettings& settings = *UserDataManager::Instance();
    UpdateJoystickType();
    joystickSlider->SetValue(settings.statickJoystickOffset);
    controlBtnSlider->SetValue(settings.clickBtnOffset);
    stuckDetachButton->SetActive(detachStuck != nullptr);
}

void ControlSubPanel::UpdateJoystickType() {
    int type = UserDataManager::Instance()->joystickType;
    joystickTypes.ShowSelected(type);
    joystickSliderObj->SetActive(type == 0);  // the others appear where the finger touches
}

void ControlSubPanel::OnStuckDetachButtonClick() {
    if (detachStuck) detachStuck();
    UIPanelManager::HidePanel("NewSettingNotification");
}

}  // namespace vobrk
