#pragma once
#include "game/protocol/Message.h"

// The clock check, statistics, notice of new tables, and two test messages.
namespace vobrk {

MESSAGE(C2S_SimpleProtocol, 1, {
    int test1;
    String test2;
    Ints test3;
    Strings test4;
});

MESSAGE(C2S_SimpleProtocol2, 2, {
    int test1;
    C2S_SimpleProtocol protocol;
    std::vector<C2S_SimpleProtocol> protocolArray;
});

MESSAGE(C2S_Statistic, 13, {
    int type;  // what to count
    String uid;
});

MESSAGE(S2C_Statistic, 14, {
    int16_t rtCode;
    String dgMessage;
});

MESSAGE(C2S_TimeCheck, 29, {
    int64_t cTime;  // the client's clock, in ms
});

MESSAGE(S2C_TimeCheck, 30, {
    int64_t cTime;  // as it was sent
    int64_t sTime;  // the server's clock, in ms
});

MESSAGE(C2S_UpdateConfig, 91, { bool rt; });

MESSAGE(S2C_UpdateConfig, 92, {
    bool rt;  // whether the server's tables have changed
});

}  // namespace vobrk
