#include "game/protocol/messages/PetMessages.h"

#include "game/protocol/MessageBody.h"

namespace vobrk {

MESSAGE_BODY(S2C_PetData)
MESSAGE_BODY(C2S_UsePet)
MESSAGE_BODY(S2C_UsePet)
MESSAGE_BODY(C2S_UnlockPet)
MESSAGE_BODY(S2C_UnlockPet)
MESSAGE_BODY(C2S_UpgradePet)
MESSAGE_BODY(S2C_UpgradePet)
MESSAGE_BODY(C2S_EquipPetSigil)
MESSAGE_BODY(S2C_EquipPetSigil)
MESSAGE_BODY(C2S_ForgePetSigil)
MESSAGE_BODY(S2C_ForgePetSigil)
MESSAGE_BODY(S2C_CondensedTime)
MESSAGE_BODY(C2S_ExtractSigil)
MESSAGE_BODY(S2C_ExtractSigil)
MESSAGE_BODY(C2S_ExchangeCardOrSigil)
MESSAGE_BODY(S2C_ExchangeCardOrSigil)

}  // namespace vobrk
