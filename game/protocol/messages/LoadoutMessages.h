#pragma once
#include "game/protocol/Message.h"

// Effects, forging and presets of what is worn; astrolabe, factors and eggs.
namespace vobrk {

#define C2S_SplitFactor_FIELDS(FIELD) FIELD(String, uid) FIELD(int, factorID) FIELD(int, factorNum)
MESSAGE(C2S_SplitFactor, 146)

#define S2C_SplitFactor_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(int, factorID)              \
    FIELD(int, factorNum)             \
    FIELD(int, FactorFragmentNum)
MESSAGE(S2C_SplitFactor, 147)

#define C2S_AstrolabeData_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_AstrolabeData, 148)

#define S2C_AstrolabeData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(int, astrolabeLevel)          \
    FIELD(int, primeFragmentnum)        \
    FIELD(int, FactorFragmentNum)
MESSAGE(S2C_AstrolabeData, 149)

#define C2S_PrimeAstrolabe_FIELDS(FIELD) FIELD(String, uid) FIELD(int, primeFragmentnum)
MESSAGE(C2S_PrimeAstrolabe, 150)

#define S2C_PrimeAstrolabe_FIELDS(FIELD) FIELD(int16_t, rtCode)
MESSAGE(S2C_PrimeAstrolabe, 151)

#define C2S_Smashegg_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_Smashegg, 154)

#define S2C_Smashegg_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)         \
    FIELD(Ints, smashIndexArray)   \
    FIELD(Ints, factorIdArray)     \
    FIELD(int, price)              \
    FIELD(int64_t, Timeleft)
MESSAGE(S2C_Smashegg, 155)

#define C2S_FactorData_FIELDS(FIELD) FIELD(String, uid) FIELD(int, smashIndex)
MESSAGE(C2S_FactorData, 156)

#define S2C_FactorData_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(int, eggIndex) FIELD(int, factorID)
MESSAGE(S2C_FactorData, 157)

#define C2S_Forging_FIELDS(FIELD) \
    FIELD(String, uid)            \
    FIELD(String, ForgingItemId)  \
    FIELD(int, ForgingItemNum)    \
    FIELD(int, ForgingType)
MESSAGE(C2S_Forging, 182)

#define S2C_Forging_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, ForgingItemId)
MESSAGE(S2C_Forging, 183)

#define C2S_EquipEffect_FIELDS(FIELD) \
    FIELD(String, uid)                \
    FIELD(String, curOutEffectId)     \
    FIELD(Strings, curShipEffectId)   \
    FIELD(String, curTrailEffectId)
MESSAGE(C2S_EquipEffect, 206)

#define S2C_EquipEffect_FIELDS(FIELD)  \
    FIELD(int16_t, rtCode)             \
    FIELD(String, curOutEffectId)      \
    FIELD(Strings, curShipEffectId)    \
    FIELD(Strings, UnlockShipEffectId) \
    FIELD(String, curTrailEffectId)
MESSAGE(S2C_EquipEffect, 207)

#define C2S_BirthAndReliveEffectBuy_FIELDS(FIELD) FIELD(String, uid) FIELD(String, effectId)
MESSAGE(C2S_BirthAndReliveEffectBuy, 226)

#define S2C_BirthAndReliveEffectBuy_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                        \
    FIELD(Strings, outEffectArray)                \
    FIELD(String, dgMessage)                      \
    FIELD(Ints, typeArray)                        \
    FIELD(Strings, configArray)                   \
    FIELD(Ints, numArray)
MESSAGE(S2C_BirthAndReliveEffectBuy, 227)

#define C2S_CondensedTime_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_CondensedTime, 283)

#define C2S_ShortcutUseData_FIELDS(FIELD) \
    FIELD(String, uid)                    \
    FIELD(int, index)                     \
    FIELD(int, tanlentPageindex)          \
    FIELD(int, cardPageindex)             \
    FIELD(String, roleName)               \
    FIELD(String, petName)
MESSAGE(C2S_ShortcutUseData, 315)

#define S2C_ShortcutUseData_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                \
    FIELD(int, index)                     \
    FIELD(int, tanlentPageindex)          \
    FIELD(int, cardPageindex)             \
    FIELD(String, roleName)               \
    FIELD(String, petName)
MESSAGE(S2C_ShortcutUseData, 316)

}  // namespace vobrk
