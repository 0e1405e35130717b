#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"

// Vitality and materials spent.
namespace vobrk {

MESSAGE(C2S_RefreshVitality, 141, { String uid; });

MESSAGE(VitalityData, 143, {
    int curVitality;
    int nextrefreshTimedata;  // seconds until the next point
});

MESSAGE(S2C_RefreshVitality, 142, {
    int16_t rtCode;
    VitalityData vitalityData;
});

MESSAGE(C2S_UseVitality, 159, {
    String uid;
    int num;
    int type;  // 0 a long map, 1 other dark factors
    String codeType;
    String id;     // under which it is confirmed
    int64_t time;  // Unix time
});

// The codeType that C2S_UseVitality must have. It shows that nobody has put in other numbers by hand.
std::string VitalityCode(int num, int type);

MESSAGE(S2C_UseVitality, 160, {
    int16_t rtCode;
    int type;
    VitalityData vitalityData;
    int costVitality;
});

// Light factors chosen for a run.
MESSAGE(C2S_UseMaterial, 161, {
    String uid;
    String capUid;  // whose they are
    std::vector<MaterialData> materialData;
    String id;  // under which it is confirmed
});

MESSAGE(S2C_UseMaterial, 162, {
    int16_t rtCode;
    String capUid;
    std::vector<MaterialData> materialData;
});

}  // namespace vobrk
