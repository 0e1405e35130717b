#include "game/view/panels/ButtonListPanel.h"

#include "game/battle/control/InputManager.h"
#include "game/battle/drops/Items.h"
#include "game/config/tables/Drops.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/ui/UIColors.h"
#include "game/view/panels/GameItems.h"

namespace vobrk {

void ButtonListPanel::ShowWithParams(const std::string& newData) {
    data = newData;
    BaseUIPanel::Show();
}

void ButtonListPanel::Show() { ShowWithParams({}); }

void ButtonListPanel::OnShow() {
    BaseUIPanel::OnShow();
    Refresh();
}

void ButtonListPanel::Refresh() {
    line.Fill(Choices(), [](Line& button, const Choice& choice, int) {
        auto& widget = *button.Root()->GetComponent<Widget>();
        widget.text = choice.text;
        button.slotImage->SetActive(choice.itemType != 0);
        if (choice.itemType != 0) {
            UIUtils::SetGameUIItem(
                choice.itemType, choice.config,
                {.itemImage = button.itemImage.Get(), .rarityImage = button.slotImage.Get()});
        }
        widget.SetClick([choose = choice.onClick] {
            if (!IsUnderWay()) choose();
        });
        choice.isOpen ? Utils::SetUINormalBtn(widget) : Utils::SetUIGreyBtn(widget);
    });
}

// A run that is halted hears nothing.
bool ButtonListPanel::IsUnderWay() {
    return InputManager::Instance()->OtherMessageTickKey() != 0 &&
           !MyLockvaneManager::play->IsSinglePlayerPause;
}

std::string ButtonListPanel::NameOf(int itemType, const std::string& configId) {
    const UIUtils::Tip thing = UIUtils::FindGameItem(itemType, configId).tip;
    const bool isGold = itemType == static_cast<int>(ItemType::Gold);
    return isGold ? Text("{0} {1}", GoldConfig::Instance->Get(configId)->Money, thing.title) : thing.title;
}

}  // namespace vobrk
