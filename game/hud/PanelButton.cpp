#include "game/hud/PanelButton.h"

#include "game/battle/entity/PropertyManager.h"
#include "game/config/tables/RunShops.h"
#include "game/core/SceneName.h"

namespace vobrk {

void OpensInGameStore(Widget& button) {
    constexpr auto Store = "IDBInGameStoreNotification";
    const std::string scene = SceneName::current();
    Opens(button, Store, SceneName::IsIDB() && ShopRefreshableConfig::Instance->ContainsKey(scene));
    button.SetClick([=] { UIPanelManager::ShowPanel(Store, PropertyManager::LocalPlayer(), 0, scene); });
}

}  // namespace vobrk
