#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(BaseTxLocalizeConfig, {
    std::string ID;
    std::vector<std::string> value1_TxLocalize;
});

CONFIG_TABLE(LoadingTipsConfig, {
    int ID;
    std::string Introduce_TxLocalize;
});

CONFIG_TABLE(CommonRuleConfig, {
    std::string ID;
    std::vector<std::string> TitleUISprite, ContentTitleUISprite;
    std::string Title_TxLocalize;
    std::vector<std::string> ContentTitleArray_TxLocalize, DetailRuleArray_TxLocalize;
});

}  // namespace vobrk
