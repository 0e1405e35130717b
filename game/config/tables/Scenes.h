#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Names and texts of scenes. A scene without a row shows no banner at its start.
CONFIG_TABLE(SceneConfig, {
    std::string ID;
    std::string Name_TxLocalize, Introduction_TxLocalize, Mission_TxLocalize, SceneIcon;
});

// Scenes that may come next.
CONFIG_TABLE(MapRandomConfig, {
    std::string MapRandomID;  // "{mode}_{difficulty}_{level}", level 0 for the first scene
    std::vector<int> NextSceneProbability;
    std::vector<std::string> NextSceneName;
    bool ExcludePlayedScene;
});

// Replaces things in a scene, by difficulty and mode.
CONFIG_TABLE(SceneReplaceConfig, {
    std::string ID;              // scene
    std::vector<int> ReplaceID;  // 100 × difficulty + 1000 × game type + 100000 × factors
    KEY_OF(SceneReplaceItemConfig) std::vector<std::string> SceneReplaceItemConfig;
});

// Keys that a scene uses, and the keys that replace them.
CONFIG_TABLE(SceneReplaceItemConfig, {
    std::string ID;
    KEY_OF(BigAIBornConfig) std::vector<std::string> OldBigAIBornConfig, NewBigAIBornConfig;
    KEY_OF(AIBornConfig) std::vector<std::string> OldAIBornConfig, NewAIBornConfig;
    KEY_OF(PrefabInitConfig) std::vector<std::string> OldCharacterPrefabInit, NewCharacterPrefabInit;
    KEY_OF(ShopRandomConfig) std::vector<std::string> OldShopRandomConfig, NewShopRandomConfig;
});

// Tiles that look different at higher difficulties.
CONFIG_TABLE(TileChangeBaseConfig, {
    std::string ID;  // the tile's name
    std::string ChangeTilePath, BaseTilePath;
    std::string ChangeTilePath2;  // at difficulty 3
});

}  // namespace vobrk
