#pragma once
#include "game/protocol/Message.h"

// Moving an account, and its rewards.
namespace vobrk {

#define C2S_Transfer_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_Transfer, 215)

#define S2C_Transfer_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(String, dgMessage)
MESSAGE(S2C_Transfer, 216)

#define C2S_TransferRewardView_FIELDS(FIELD) FIELD(String, uid)
MESSAGE(C2S_TransferRewardView, 217)

#define TransferRewardData_FIELDS(FIELD) FIELD(Ints, ids) FIELD(Ints, nums)
MESSAGE(TransferRewardData, 219)

#define S2C_TransferRewardView_FIELDS(FIELD)            \
    FIELD(int16_t, rtCode)                              \
    FIELD(String, dgMessage)                            \
    FIELD(int, transferPlayer)                          \
    FIELD(int, orangeCardNum)                           \
    FIELD(int, purpleCardNum)                           \
    FIELD(int, skinNum)                                 \
    FIELD(int, day)                                     \
    FIELD(int64_t, residueTime)                         \
    FIELD(std::vector<TransferRewardData>, rewardArray) \
    FIELD(Ints, rewardNums)                             \
    FIELD(Strings, rewardOrangeCards)                   \
    FIELD(Ints, rewardOrangeCardNums)                   \
    FIELD(Strings, rewardPurpleCards)                   \
    FIELD(Ints, rewardPurpleCardNums)                   \
    FIELD(Strings, rewardSkins)                         \
    FIELD(Ints, rewardSkinNums)
MESSAGE(S2C_TransferRewardView, 218)

#define C2S_TransferRewardExchange_FIELDS(FIELD) \
    FIELD(String, uid)                           \
    FIELD(int, type)                             \
    FIELD(String, name)                          \
    FIELD(int, num)                              \
    FIELD(int, index)
MESSAGE(C2S_TransferRewardExchange, 220)

#define S2C_TransferRewardExchange_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                       \
    FIELD(String, dgMessage)                     \
    FIELD(Ints, typeArray)                       \
    FIELD(Strings, configArray)                  \
    FIELD(Ints, numArray)                        \
    FIELD(int, type)                             \
    FIELD(int, orangeCardNum)                    \
    FIELD(int, purpleCardNum)                    \
    FIELD(int, skinNum)                          \
    FIELD(Ints, rewardOrangeCardNums)            \
    FIELD(Ints, rewardPurpleCardNums)            \
    FIELD(Ints, rewardSkinNums)                  \
    FIELD(int, index)
MESSAGE(S2C_TransferRewardExchange, 221)

#define C2S_TransferRewardOpenBox_FIELDS(FIELD) FIELD(String, uid) FIELD(int, boxindex)
MESSAGE(C2S_TransferRewardOpenBox, 222)

#define S2C_TransferRewardOpenBox_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                      \
    FIELD(String, dgMessage)                    \
    FIELD(Ints, typeArray)                      \
    FIELD(Strings, configArray)                 \
    FIELD(Ints, numArray)                       \
    FIELD(int, orangeCardNum)                   \
    FIELD(int, purpleCardNum)                   \
    FIELD(int, skinNum)                         \
    FIELD(Ints, rewardNums)                     \
    FIELD(int, boxindex)
MESSAGE(S2C_TransferRewardOpenBox, 223)

}  // namespace vobrk
