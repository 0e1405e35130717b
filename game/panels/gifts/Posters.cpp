/*
 * Decides whether a login poster leads to another panel, and to which one. Follow tests the known
 * names first and the show type from LogInPosterConfig after them, so a named poster keeps its own
 * target whatever its row says.
 */
#include "game/panels/gifts/Posters.h"

#include "game/config/HubPages.h"
#include "game/config/tables/Funds.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk::Posters {

namespace {

// TypeOf casts the table's showType straight to this enum, so the order here has to match the
// table.
enum ShowType { Sells, WarToken, Lamps, ByName };

// A poster without a row counts as ByName: Leads is then true, but Follow opens nothing unless it
// knows the name.
ShowType TypeOf(const std::string& poster) {
    const auto* row = LogInPosterConfig::Instance->TryGet(poster);
    return row ? static_cast<ShowType>(row->showType) : ByName;
}

}  // namespace

bool Leads(const std::string& poster) { return TypeOf(poster) != Sells; }

void Follow(const std::string& poster) {
    constexpr const char *hub = "HuntingActivityNotification", *packs = "NewGiftPackNotification";
    if (poster == "Gift1") {
        UIPanelManager::ShowPanel("NewFirstRechargeLoginPushNotification");
    } else if (poster == "Gift8") {
        UIPanelManager::ShowPanel(packs, 1, 2, 0);
    } else if (poster == "Gift9") {
        UIPanelManager::ShowPanel(hub, HubPages::WeeklyGames, 0);
    } else if (poster == "SkinPost") {
        UIPanelManager::ShowPanel(hub, HubPages::SharedSkin, 0);
    } else if (poster == "NewSevenDayPost") {
        UIPanelManager::ShowPanel(hub, HubPages::FireBook, 0);
    } else if (TypeOf(poster) == WarToken) {
        UIPanelManager::ShowPanel("NewWarTokenNotification");
    } else if (TypeOf(poster) == Lamps) {
        UIPanelManager::ShowPanel(packs, 2, 3, 0);
    }
}

}  // namespace vobrk::Posters
