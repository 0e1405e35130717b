// The dialog in which the player chooses cards that somebody in the level removes.
#include "engine/world/World.h"
#include "game/battle/Talk.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/CardRewards.h"
#include "game/config/tables/Cards.h"
#include "game/core/TextUtils.h"
#include "game/ui/ScrollRectSelectInit.h"
#include "game/ui/dialogs/UINotificationUtil.h"

namespace vobrk {

namespace {

void Show(const CardShopConfigRow* row) {
    constexpr auto Path = UINotificationUtil::BaseSelectListNotificationPath;
    if (!row) return UINotificationUtil::HideNotification(Path);

    // Locked cards stay, so they aren't offered.
    std::vector<std::string> names;  // with what the cards do
    std::vector<int> places;
    const auto& picked = PropertyManager::Instance()->localPlayer->equipmentManager->pickUpCardList;
    for (int i = 0; i < std::ssize(picked); i++) {
        const CardConfigRow* card = picked[i]->row;
        if (card->IsLock) continue;
        names.push_back(card->Translate(card->Name_TxLocalize) + Utils::GetTranslationSafely("冒号") +
                        card->Translate(card->Introduction_TxLocalize));
        places.push_back(i);
    }
    const int wanted = std::min<int>(row->ClearCardNum, std::ssize(names));

    using Choice = UINotificationUtil::Choice;
    auto isSent = std::make_shared<bool>(false);
    UINotificationUtil::ShowBaseSelectArrayNotification(
        names, {}, row->ClearCardNum,
        [=](const Choice& chosen) {
            if (std::exchange(*isSent, true)) return;
            std::vector<int> sent;
            for (int i : chosen) sent.push_back(places.at(i));
            InputManager::Send(InputManager::GetCardShopOtherMessage(sent));
        },
        [=](const Choice&) {
            UINotificationUtil::ShowWarningNotification(Utils::GetTranslationSafely("警告"),
                                                        Utils::FormatTerm("必须选择{0}张卡牌", wanted));
        },
        [=](const Choice&) {
            if (!std::exchange(*isSent, true)) InputManager::Instance()->SetUISelectKey(-1);
        });
    auto& list = *UINotificationUtil::GetFromSceneDic(Path)->GetComponent<ScrollRectSelectInit>();
    list.titleText->text = Utils::FormatTerm("选择你要清除的{0}张卡牌", wanted);
}

struct ClearCards : SceneCompanion {
    void Awake(CustomLockvaneManager&) override {
        if (World::HasView()) *showClearCard = Show;
    }
};
const Kinds<SceneCompanion>::Of<ClearCards> registered;

}  // namespace

}  // namespace vobrk
