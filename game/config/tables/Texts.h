#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Texts of the interface that belong to no row of another table, addressed by position.
CONFIG_TABLE(BaseTxLocalizeConfig, {
    std::string ID;
    std::vector<std::string> value1_TxLocalize;
});

// Tips of the loading screen, picked by position.
CONFIG_TABLE(LoadingTipsConfig, {
    int ID;
    std::string Introduce_TxLocalize;
});

// Rule popups: a title and sections, each with its own title and text.
CONFIG_TABLE(CommonRuleConfig, {
    std::string ID;
    std::vector<std::string> TitleUISprite, ContentTitleUISprite;
    std::string Title_TxLocalize;
    std::vector<std::string> ContentTitleArray_TxLocalize, DetailRuleArray_TxLocalize;
});

}  // namespace vobrk
