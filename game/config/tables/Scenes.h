#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(SceneConfig, {
    std::string ID;
    std::string Name_TxLocalize, Introduction_TxLocalize, Mission_TxLocalize, SceneIcon;
});

CONFIG_TABLE(MapRandomConfig, {
    std::string MapRandomID;
    std::vector<int> NextSceneProbability;
    std::vector<std::string> NextSceneName;
    bool ExcludePlayedScene;
});

CONFIG_TABLE(SceneReplaceConfig, {
    std::string ID;
    std::vector<int> ReplaceID;
    std::vector<std::string> SceneReplaceItemConfig;
});

CONFIG_TABLE(SceneReplaceItemConfig, {
    std::string ID;
    std::vector<std::string> OldBigAIBornConfig, NewBigAIBornConfig, OldAIBornConfig, NewAIBornConfig,
        OldCharacterPrefabInit, NewCharacterPrefabInit, OldShopRandomConfig, NewShopRandomConfig;
});

CONFIG_TABLE(TileChangeBaseConfig, {
    std::string ID;
    std::string ChangeTilePath, BaseTilePath, ChangeTilePath2;
});

}  // namespace vobrk
