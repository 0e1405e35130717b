#pragma once
#include "game/protocol/Message.h"

// Moving an account, and its rewards.
namespace vobrk {

MESSAGE(C2S_Transfer, 215, { String uid; });

MESSAGE(S2C_Transfer, 216, {
    int16_t rtCode;
    String dgMessage;
});

MESSAGE(C2S_TransferRewardView, 217, { String uid; });

MESSAGE(TransferRewardData, 219, { Ints ids, nums; });

MESSAGE(S2C_TransferRewardView, 218, {
    int16_t rtCode;
    String dgMessage;
    int transferPlayer;  // 0: not moved
    int orangeCardNum;   // exchanges left
    int purpleCardNum;   // exchanges left
    int skinNum;         // exchanges left
    int day;
    int64_t residueTime;                          // seconds
    std::vector<TransferRewardData> rewardArray;  // one for each box
    Ints rewardNums;                              // by box; 0: not yet taken
    Strings rewardOrangeCards;
    Ints rewardOrangeCardNums;  // how often each was taken
    Strings rewardPurpleCards;
    Ints rewardPurpleCardNums;
    Strings rewardSkins;
    Ints rewardSkinNums;
});

MESSAGE(C2S_TransferRewardExchange, 220, {
    String uid;
    int type;  // 1 orange card, 2 purple card, 3 skin
    String name;
    int num;
    int index;  // its place among those on offer
});

MESSAGE(S2C_TransferRewardExchange, 221, {
    int16_t rtCode;
    String dgMessage;
    Ints typeArray;
    Strings configArray;
    Ints numArray;
    int type, orangeCardNum, purpleCardNum, skinNum;
    Ints rewardOrangeCardNums, rewardPurpleCardNums, rewardSkinNums;
    int index;
});

MESSAGE(C2S_TransferRewardOpenBox, 222, {
    String uid;
    int boxindex;
});

MESSAGE(S2C_TransferRewardOpenBox, 223, {
    int16_t rtCode;
    String dgMessage;
    Ints typeArray;
    Strings configArray;
    Ints numArray;
    int orangeCardNum, purpleCardNum, skinNum;
    Ints rewardNums;
    int boxindex;
});

}  // namespace vobrk
