#pragma once
#include "game/config/Table.h"

namespace vobrk {

CONFIG_TABLE(NPCTalkConfig, {
    std::string ID;
    std::string Name_TxLocalize, HeadSprite;
});

CONFIG_TABLE(TalkSelfConfig, {
    std::string ID;
    std::vector<int> TalkProbability;
    std::vector<std::string> Talk_TxLocalize;
    std::vector<int> DelayTime, WaitTime;
});

}  // namespace vobrk
