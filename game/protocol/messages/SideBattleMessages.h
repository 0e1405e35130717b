#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Battlefield, echo dream and the battle of sides.
namespace vobrk {

#define C2S_IDBRankInfo_FIELDS(FIELD) FIELD(String, uid) FIELD(int, rank)
MESSAGE(C2S_IDBRankInfo, 319)

#define S2C_IDBRankInfo_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(Strings, roomNicknameArray) \
    FIELD(Strings, characterName)     \
    FIELD(Strings, characterLevel)    \
    FIELD(Strings, characterSkin)     \
    FIELD(Ints, gameTime)             \
    FIELD(Ints, gameResult)           \
    FIELD(Strings, selfBest)          \
    FIELD(int, endTime)               \
    FIELD(Strings, characterHeadFrame)
MESSAGE(S2C_IDBRankInfo, 320)

#define C2S_IDBBoxState_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_IDBBoxState, 321)

#define S2C_IDBBoxState_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(int, score)                 \
    FIELD(Ints, boxIDArray)           \
    FIELD(Ints, boxStateArray)
MESSAGE(S2C_IDBBoxState, 322)

#define C2S_IDBOpenBox_FIELDS(FIELD) FIELD(String, uid) FIELD(Ints, openBoxIDArray)
MESSAGE(C2S_IDBOpenBox, 323)

#define S2C_IDBOpenBox_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)           \
    FIELD(Ints, boxStateArray)       \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_IDBOpenBox, 324)

#define C2S_EchoDream_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_EchoDream, 356)

#define S2C_EchoDream_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)          \
    FIELD(Ints, rewardType)         \
    FIELD(int, curLayer)            \
    FIELD(int, ticketBuyNum)
MESSAGE(S2C_EchoDream, 357)

#define C2S_EchoDreamLevelReward_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_EchoDreamLevelReward, 358)

#define C2S_EchoDreamTicketBuy_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_EchoDreamTicketBuy, 359)

#define C2S_EchoDreamRank_FIELDS(FIELD) FIELD(String, uid) FIELD(int, rankType)
MESSAGE(C2S_EchoDreamRank, 368)

#define S2C_EchoDreamRank_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(Strings, roomNicknameArray)   \
    FIELD(Strings, characterName)       \
    FIELD(Strings, rankPlayerUid)       \
    FIELD(Ints, characterCardLevel)     \
    FIELD(Ints, characterSkin)          \
    FIELD(Ints, gameResult)             \
    FIELD(Ints, thumbsNumArray)         \
    FIELD(Strings, selfBest)            \
    FIELD(int, endTime)                 \
    FIELD(int, thumbsUpLeft)            \
    FIELD(int, cycle)                   \
    FIELD(Strings, characterHeadFrame)
MESSAGE(S2C_EchoDreamRank, 369)

#define C2S_EchoDreamThumbsUp_FIELDS(FIELD) FIELD(String, uid) FIELD(int, rank) FIELD(String, rankPlayerUid)
MESSAGE(C2S_EchoDreamThumbsUp, 370)

#define C2S_SZBattleChooseSide_FIELDS(FIELD) FIELD(String, uid) FIELD(int, side)
MESSAGE(C2S_SZBattleChooseSide, 403)

#define S2C_SZBattleChooseSide_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, side)
MESSAGE(S2C_SZBattleChooseSide, 404)

#define C2S_SZBattleSubmit_FIELDS(FIELD) FIELD(String, uid) FIELD(int, fortune)
MESSAGE(C2S_SZBattleSubmit, 405)

#define S2C_SZBattleSubmit_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, Fortune) FIELD(int, FortuneLeft)
MESSAGE(S2C_SZBattleSubmit, 406)

#define C2S_SZBattleRank_FIELDS(FIELD) FIELD(String, uid) FIELD(int, side)
MESSAGE(C2S_SZBattleRank, 407)

#define S2C_SZBattleRank_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(Strings, roomNicknameArray)  \
    FIELD(Strings, characterName)      \
    FIELD(Strings, rankPlayerUid)      \
    FIELD(Ints, characterCardLevel)    \
    FIELD(Strings, characterSkin)      \
    FIELD(Ints, gameTime)              \
    FIELD(Ints, gameResult)            \
    FIELD(Strings, selfBest)           \
    FIELD(int, endTime)                \
    FIELD(Strings, characterHeadFrame) \
    FIELD(int, side)
MESSAGE(S2C_SZBattleRank, 408)

}  // namespace vobrk
