#include "game/panels/backpack/FactorBackpackNotification.h"

#include "engine/ui/Animate.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const auto registered = PanelClass<FactorBackpackNotification>().Sample(0);

constexpr int shop = 2;
constexpr const char* shopPanel = "NewStoreNotification";

}  // namespace

void FactorBackpackNotification::Awake() {
    BaseUIPanel::Awake();
    for (int i = 0; i < FactorBtnArray.Count(); i++) FactorBtnArray[i].SetClick([this, i] { OnClickBtn(i); });
    astrolabeView->onshake = [this] { Onshake(); };
}

void FactorBackpackNotification::ShowWithParams(int pageIndex) {
    Show();
    After(0.3, [this, pageIndex] { OnClickBtn(pageIndex); });
}

void FactorBackpackNotification::OnShow() {
    BaseUIPanel::OnShow();
    OnClickBtn(0);
}

void FactorBackpackNotification::OnClickBtn(int index) {
    if (index == shop) return UIPanelManager::ShowPanel(shopPanel, "FactorShop");
    for (int i = 0; i < FactorBtnArray.Count(); i++) {
        FactorBtn& tab = FactorBtnArray[i];
        const bool isChosen = i == index;
        tab.light->SetActive(isChosen);
        isChosen ? Utils::SetDarkNormal(*tab.Root()) : Utils::SetDark(*tab.Root());
        tab.effect->SetActive(isChosen);
        tab.effect->alpha = 1;
        if (isChosen) Animate::Fade(*tab.effect.Object(), 0, 0.75f);
    }
    OpenPanel(index);
}

void FactorBackpackNotification::OpenPanel(int index) {
    backpackView.Object()->SetActive(index == 0);
    astrolabeView.Object()->SetActive(index == 1);
    smashEggView.Object()->SetActive(index == 3);
}

void FactorBackpackNotification::Onshake() {
    Animate::ShakePosition(*notificattionbg.Object(), {5, 5}, 1.5f);
}

}  // namespace vobrk
