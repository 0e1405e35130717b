#pragma once
#include <string_view>

#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/TaskMessages.h"
#include "game/protocol/messages/VitalityMessages.h"

// The end of a run and its rewards; what was not confirmed is sent again.
namespace vobrk {

// The result of a run. To be sent encrypted. Lists from characterName on have an entry for each player.
MESSAGE(C2S_Count, 25, {
    String uid;
    String roomId;  // under which it is confirmed
    Strings roomUidArray, characterName;
    Ints characterLevel, characterSkin;
    Ints rewardMulArray;      // levels, bosses, gold, other players
    Ints personalCountArray;  // kills, bosses killed, damage, damage to bosses, gold, damage taken, last
                              // bosses, revived players
    int gameTime;             // ms
    int gameType, difficulty;
    String gameTypeOtherMessage;
    int gameResult;   // 0 all died, 1 not all, 2 left early
    int totalReward;  // diamonds
    int exp;
    std::vector<C2S_DailyTask> dailyTask, achievemenetTask;
    int certificateNum;
    Strings roomNickNameArray;
    String passCountConfig;  // a key of CountConfig
    MoneyData moneyData;
    String configType;  // the digest of all tables
    String valueType, moneyDataType;
    std::vector<MaterialData> materialData;
    String materialDataType;
    int level, factorNum;
    int numOfPeriods;  // the stage of a tower
    Strings headFrame;
});

// Stands in `roomId` between the room's name and a number, if the player has left the run but may go on with
// it. Only the run's daily tasks count so far, each time once.
inline constexpr std::string_view leavingMark = " left ";

// Everything of earlier runs that the server has not confirmed. To be sent encrypted.
MESSAGE(C2S_ResendCount, 79, {
    String uid;
    std::vector<C2S_Count> countArray;
    std::vector<C2S_Revive> reviveArray;
    std::vector<C2S_UseVitality> vitalityArray;
    std::vector<C2S_EnterAffixation> enterAffixationArray;
    std::vector<C2S_UseMaterial> materialArray;
});

// What need not be sent again: roomId of C2S_Count, and the ids of the others.
MESSAGE(S2C_CountConfirm, 99, {
    int16_t rtCode;
    String uid;
    Strings countRoomNameArray, reviveId, useVitality, enterAffixation, useMaterial;
});

// How far the account has come in one game type.
MESSAGE(ProcessData, 116, { int totalGameType, level; });

MESSAGE(C2S_ResendConfirm, 145, {
    String uid;
    Strings countRoomNameArray, reviveId, useVitality, enterAffixation, useMaterial;
});

}  // namespace vobrk
