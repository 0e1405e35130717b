#include "game/protocol/messages/TransferMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(C2S_Transfer)
MESSAGE_BODY(S2C_Transfer)
MESSAGE_BODY(C2S_TransferRewardView)
MESSAGE_BODY(TransferRewardData)
MESSAGE_BODY(S2C_TransferRewardView)
MESSAGE_BODY(C2S_TransferRewardExchange)
MESSAGE_BODY(S2C_TransferRewardExchange)
MESSAGE_BODY(C2S_TransferRewardOpenBox)
MESSAGE_BODY(S2C_TransferRewardOpenBox)

}  // namespace vobrk
