#include "game/protocol/messages/PetMessages.h"

#include "game/protocol/MessageClass.h"

namespace vobrk {

static const MessageClass::Of<S2C_PetData, C2S_UsePet, S2C_UsePet, C2S_UnlockPet, S2C_UnlockPet,
                              C2S_UpgradePet, S2C_UpgradePet, C2S_EquipPetSigil, S2C_EquipPetSigil,
                              C2S_ForgePetSigil, S2C_ForgePetSigil, S2C_CondensedTime, C2S_ExtractSigil,
                              S2C_ExtractSigil, C2S_ExchangeCardOrSigil, S2C_ExchangeCardOrSigil>
    registered;

}  // namespace vobrk
