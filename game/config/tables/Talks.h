#pragma once
#include "game/config/Table.h"

namespace vobrk {

// The people who speak in dialogues.
CONFIG_TABLE(NPCTalkConfig, {
    std::string ID;
    std::string Name_TxLocalize, HeadSprite;
});

// What an entity says to itself now and then.
CONFIG_TABLE(TalkSelfConfig, {
    std::string ID;
    std::vector<int> TalkProbability;
    std::vector<std::string> Talk_TxLocalize;
    std::vector<int> DelayTime;  // before the first line: least, most
    std::vector<int> WaitTime;   // between lines: least, most
});

}  // namespace vobrk
