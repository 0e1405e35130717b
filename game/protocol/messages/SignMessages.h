#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BoxMessages.h"

// Daily sign-in and war token.
namespace vobrk {

#define C2S_DailySign_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_DailySign, 69)

#define S2C_DailySign_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)          \
    FIELD(String, dgMessage)        \
    FIELD(S2C_OpenBox, itemData)
MESSAGE(S2C_DailySign, 70)

#define C2S_WartokenGain_FIELDS(FIELD) \
    FIELD(String, uid)                 \
    FIELD(int, seasonIndex)            \
    FIELD(int, boxIndex)               \
    FIELD(int, isSpecial)              \
    FIELD(int, gainAll)
MESSAGE(C2S_WartokenGain, 208)

#define S2C_WartokenGain_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(Ints, typeArray)             \
    FIELD(Strings, configArray)        \
    FIELD(Ints, numArray)              \
    FIELD(Ints, wartokenItem)          \
    FIELD(Ints, wartokenSpecialItem)   \
    FIELD(Ints, gainWartokenIndex)     \
    FIELD(Ints, gainWartokenSpecialIndex)
MESSAGE(S2C_WartokenGain, 209)

#define C2S_WartokenView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_WartokenView, 210)

#define S2C_WartokenView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(int, seasonIndex)            \
    FIELD(int, special)                \
    FIELD(int, wartokenLevel)          \
    FIELD(int, wartokenExp)            \
    FIELD(Ints, wartokenItem)          \
    FIELD(Ints, wartokenSpecialItem)   \
    FIELD(int, surplusBuyTime)         \
    FIELD(int, surplusGainTime)        \
    FIELD(Ints, buyNum)
MESSAGE(S2C_WartokenView, 211)

#define C2S_TwentyEightDaysSignRefreshView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_TwentyEightDaysSignRefreshView, 245)

#define S2C_TwentyEightDaysSignRefreshView_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                               \
    FIELD(int, day)                                      \
    FIELD(int, signDay)                                  \
    FIELD(Ints, refreshState)                            \
    FIELD(bool, isSigned)
MESSAGE(S2C_TwentyEightDaysSignRefreshView, 246)

#define C2S_TwentyEightDaysSign_FIELDS(FIELD) FIELD(String, uid) FIELD(int, signType)
MESSAGE(C2S_TwentyEightDaysSign, 247)

#define S2C_TwentyEightDaysSign_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                    \
    FIELD(Ints, typeArray)                    \
    FIELD(Strings, configArray)               \
    FIELD(Ints, numArray)                     \
    FIELD(int, day)                           \
    FIELD(int, signDay)                       \
    FIELD(Ints, refreshState)                 \
    FIELD(bool, isSigned)
MESSAGE(S2C_TwentyEightDaysSign, 248)

}  // namespace vobrk
