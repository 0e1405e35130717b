#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"

// Vitality and materials spent.
namespace vobrk {

#define C2S_RefreshVitality_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_RefreshVitality, 141)

#define VitalityData_FIELDS(FIELD) FIELD(int, curVitality) FIELD(int, nextrefreshTimedata)
MESSAGE(VitalityData, 143)

#define S2C_RefreshVitality_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(VitalityData, vitalityData)
MESSAGE(S2C_RefreshVitality, 142)

#define C2S_UseVitality_FIELDS(FIELD) \
    FIELD(String, uid)                \
    FIELD(int, num)                   \
    FIELD(int, type)                  \
    FIELD(String, codeType)           \
    FIELD(String, id)                 \
    FIELD(int64_t, time)
MESSAGE(C2S_UseVitality, 159)

#define S2C_UseVitality_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(int, type)                  \
    FIELD(VitalityData, vitalityData) \
    FIELD(int, costVitality)
MESSAGE(S2C_UseVitality, 160)

#define C2S_UseMaterial_FIELDS(FIELD)              \
    FIELD(String, uid)                             \
    FIELD(String, capUid)                          \
    FIELD(std::vector<MaterialData>, materialData) \
    FIELD(String, id)
MESSAGE(C2S_UseMaterial, 161)

#define S2C_UseMaterial_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)            \
    FIELD(String, capUid)             \
    FIELD(std::vector<MaterialData>, materialData)
MESSAGE(S2C_UseMaterial, 162)

}  // namespace vobrk
