#pragma once
#include "game/protocol/Message.h"

// The clock check, statistics, notice of new tables, and two test messages.
namespace vobrk {

#define C2S_SimpleProtocol_FIELDS(FIELD) \
    FIELD(int, test1)                    \
    FIELD(String, test2)                 \
    FIELD(Ints, test3)                   \
    FIELD(Strings, test4)
MESSAGE(C2S_SimpleProtocol, 1)

#define C2S_SimpleProtocol2_FIELDS(FIELD) \
    FIELD(int, test1)                     \
    FIELD(C2S_SimpleProtocol, protocol)   \
    FIELD(std::vector<C2S_SimpleProtocol>, protocolArray)
MESSAGE(C2S_SimpleProtocol2, 2)

#define C2S_Statistic_FIELDS(FIELD) FIELD(int, type) FIELD(String, uid)
MESSAGE(C2S_Statistic, 13)

#define S2C_Statistic_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_Statistic, 14)

#define C2S_TimeCheck_FIELDS(FIELD) FIELD(int64_t, cTime)
MESSAGE(C2S_TimeCheck, 29)

#define S2C_TimeCheck_FIELDS(FIELD) FIELD(int64_t, cTime) FIELD(int64_t, sTime)
MESSAGE(S2C_TimeCheck, 30)

#define C2S_UpdateConfig_FIELDS(FIELD) FIELD(bool, rt)
MESSAGE(C2S_UpdateConfig, 91)

#define S2C_UpdateConfig_FIELDS(FIELD) FIELD(bool, rt)
MESSAGE(S2C_UpdateConfig, 92)

}  // namespace vobrk
