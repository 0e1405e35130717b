#include <map>

#include "engine/world/SerializeData.h"
#include "game/account/Entry.h"
#include "game/account/UserDataManager.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/Battlefield.h"
#include "game/config/HubPages.h"
#include "game/core/SerializeDataKey.h"
#include "game/core/TextUtils.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

void OpenBattlefield() {
    if (UserDataManager::Instance()->newCardPackageData.GetCardTotalStarLevel() < Battlefield::starsToEnter)
        return Toast("异界战场较为危险，需要卡牌总星数超过100时才能进入");
    UIPanelManager::ShowPanel("NewIDBBaseNotification");
}

// Doors of the town: what the trigger names opens.
class ShowUIAction : public ITriggerAction {
    TriggerType Type() const override { return TriggerType::ShowUI; }
    void Execute(BaseTrigger& trigger, PropertyHolder& holder) override {
        static const std::map<std::string, void (*)()> doors{
            {"MailNotification", [] { UIPanelManager::ShowPanel("MailNotification"); }},
            {"GameStartNotification", [] { UIPanelManager::ShowPanel("GameStartNotification"); }},
            {"DailyTaskNotification",
             [] { UIPanelManager::ShowPanel("HuntingActivityNotification", HubPages::Bounties, 0); }},
            {"EchoDreamNotification", Utils::AskForEchoDream},
            {"TowerNotification", [] { UIPanelManager::ShowPanel("TowerNotification"); }},
            {"DeepDarkNotification", [] { UIPanelManager::ShowPanel("NewDeepDarkNotification", true); }},
            {"IDBNotification", OpenBattlefield},
        };
        const std::string* name =
            trigger.serializeData ? trigger.serializeData->FindValue(SerializeDataKey::ShowUIKey) : nullptr;
        if (!name) return;
        if (auto door = doors.find(*name); door != doors.end()) return door->second();
        if (*name == "FactorNotification" && holder.isLocalPlayer())
            UIPanelManager::ShowPanel("FactorNotification", false);
    }
};
const Kinds<ITriggerAction>::Of<ShowUIAction> registered;

}  // namespace

}  // namespace vobrk
