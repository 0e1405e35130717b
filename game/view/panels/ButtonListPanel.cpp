#include "game/view/panels/ButtonListPanel.h"

#include "game/battle/control/InputManager.h"
#include "game/battle/drops/Items.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/SkillHolders.h"
#include "game/config/tables/Weapons.h"
#include "game/core/TextUtils.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/ui/UIColors.h"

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

void ButtonListPanel::Send(OtherMessageKeyValue code, const std::string& data) {
    InputManager::Instance()->SetOtherMessage(InputManager::GetOtherMessage(code, data));
}

std::string ButtonListPanel::NameOf(int itemType, const std::string& configId) {
    std::string name;
    auto set = [&](const auto& row) { name = Utils::GetTranslationSafely(row.Name_TxLocalize); };
    Utils::ItemActions names;
    names.weapon = set;
    names.gold = [&](const GoldConfigRow& row) {
        name = Text("{0} {1}", row.Money, Utils::GetTranslationSafely(row.Name_TxLocalize));
    };
    names.card = set;
    names.skillHolder = set;
    names.bottle = set;
    names.materialFall = set;
    names.cardPackage = [&](const NewCardPackageConfigRow& row) {
        name = Utils::GetTranslationSafely(CardConfig::Instance->Get(row.ID)->Name_TxLocalize);
    };
    Utils::ItemTypeAction(itemType, configId, names);
    return name;
}

}  // namespace vobrk
