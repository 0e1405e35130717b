#include "game/panels/settings/NewSettingNotification.h"

#include <algorithm>

#include "game/core/TextUtils.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

static const PanelClass<NewSettingNotification> registered;

void NewSettingNotification::Awake() {
    BaseUIPanel::Awake();
    tabs.SetButtons({&tapBtn[0], &tapBtn[1], &tapBtn[2], &tapBtn[3]});
    tabs.onSelect = [this](int index) { ShowPage(index); };
}

void NewSettingNotification::Show() {
    BaseUIPanel::Show();
    tabs.Select(std::max(0, tabs.Selected()));
}

void NewSettingNotification::ShowPage(int index) {
    static constexpr const char* titles[] = {"游戏设置", "摇杆设置", "账户设置", "猎魔设置"};
    BaseSubPanel* const pages[] = {&*settingSubPanel, &*controlSubPanel, &*accountSubPanel, &*gameSubPanel};
    for (int i = 0; i < std::ssize(pages); i++) i == index ? pages[i]->Show() : pages[i]->Hide();
    titleText->text = Utils::GetTranslationSafely(titles[index]);
}

void NewSettingNotification::OnShow() {
    BaseUIPanel::OnShow();
    MyLockvaneManager::IsStopInSinglePlayerMode(true);
}

void NewSettingNotification::OnHide() {
    if (!isRunHeld()) MyLockvaneManager::IsStopInSinglePlayerMode(false);
}

}  // namespace vobrk
