#pragma once
#include "game/config/Table.h"

namespace vobrk {

// Texts of the interface that belong to no other table. They are found by their position.
CONFIG_TABLE(BaseTxLocalizeConfig, {
    std::string ID;
    std::vector<std::string> value1_TxLocalize;
});

// Tips for the loading screen, chosen by position.
CONFIG_TABLE(LoadingTipsConfig, {
    int ID;
    std::string Introduce_TxLocalize;
});

// Windows with rules: a title, and sections that each have their own title and text.
CONFIG_TABLE(CommonRuleConfig, {
    std::string ID;
    std::vector<std::string> TitleUISprite, ContentTitleUISprite;
    std::string Title_TxLocalize;
    std::vector<std::string> ContentTitleArray_TxLocalize, DetailRuleArray_TxLocalize;
});

}  // namespace vobrk
