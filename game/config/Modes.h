#pragma once
#include <iterator>
#include <optional>

#include "game/config/GameType.h"
#include "game/config/UnlockItem.h"

namespace vobrk {

// The names and keys that tables, panels and the service use for a mode. A new mode needs a row here. Its
// special rules are in the code that they concern.
struct ModeInfo {
    GameType::Mode type{};
    const char* rule = "";  // a key of CommonRuleConfig
    std::optional<UnlockItem> unlockItem{};
    // The panel in which the room's leader chooses how the run begins. If it is empty, there is nothing to
    // choose. If it is null, the run begins like a long map.
    const char* entryPanel = nullptr;
    const char* affixation = "";      // what entering costs: a key of AffixationConfig
    const char* costMark = "";        // with the room's name before it, the id of one payment for entering
    const char* countKey = "";        // ids in CountConfig begin with it, and end with the result
    bool isForTwo = false;
    const char* event =
        "";  // its row of ChangeBaseSettingConfig: the mode is open as long as this change lasts
};

inline constexpr ModeInfo modeInfos[] = {
    {.type = GameType::Tower,
     .rule = "Tower_Introduction",
     .unlockItem = UnlockItem::Tower,
     .entryPanel = "TowerNotification",
     .countKey = "Tower-"},
    {.type = GameType::LongMap},
    {.type = GameType::SkyBattle,
     .rule = "SkyBattle_Introduction",
     .unlockItem = UnlockItem::SkyBattle,
     .entryPanel = "PuppetCityNotificaion",
     .affixation = "SkyBattle",
     .costMark = "ea",
     .countKey = "SkyBattle-"},
    {.type = GameType::DreamDrama,
     .rule = "DreamDrama_Introduction",
     .unlockItem = UnlockItem::PhantomTheaterMap,
     .entryPanel = "ActiveSideNotificaion",
     .affixation = "DreamDrama",
     .costMark = "da",
     .countKey = "DreamDrama",
     .isForTwo = true,
     .event = "DreamDrama"},
    {.type = GameType::DeepDark,
     .rule = "DeepDark_Introduction",
     .unlockItem = UnlockItem::EndlessMap,
     .entryPanel = "NewDeepDarkNotification",
     .countKey = "DeepDark-"},
    {.type = GameType::ActivityGamePlay,
     .rule = "ActivityGamePlay_Introduce",
     .entryPanel = "ActiveSideNotificaion",
     .affixation = "ActivitySpecial",
     .costMark = "va",
     .countKey = "ActivitySpecial-",
     .isForTwo = true,
     .event = "SummerWars"},
    {.type = GameType::SZBattle,
     .rule = "FengShenBattle_Introduce",
     .entryPanel = "SelectDifficultyNotification",
     .affixation = "SZBattle",
     .costMark = "sa",
     .countKey = "SZBattle",  // followed by the difficulty
     .isForTwo = true,
     .event = "CampBattle"},
    {.type = GameType::SeasonAdventure,
     .rule = "SeasonAdventure_Introduce0",
     .entryPanel = "",
     .affixation = "SeasonAdventure",
     .costMark = "kj",
     .countKey = "Season-"},
    {.type = GameType::NewTw, .countKey = "NewTw"},
    {.type = GameType::IDB,
     .rule = "IDB_Introduction",
     .entryPanel = "NewIDBBaseNotification",
     .countKey = "IDB"},
    {.type = GameType::EchoDream,
     .rule = "EchoDream_Introduce",
     .unlockItem = UnlockItem::EchoDream,
     .affixation = "EchoDream",
     .costMark = "ed",
     .countKey = "EchoDream"},
};

// Returns a row without names if there is no such mode: rooms may claim any number.
inline const ModeInfo& InfoOf(int gameType) {
    static constexpr ModeInfo none;
    for (const ModeInfo& mode : modeInfos) {
        if (mode.type == gameType) return mode;
    }
    return none;
}

}  // namespace vobrk
