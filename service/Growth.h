#pragma once
#include <string>

#include "game/protocol/messages/SettlementMessages.h"
#include "service/Service.h"

// How accounts grow. To be called within a step of the service.
namespace vobrk {

// Notes the player's progress in a run. Its amounts must have been checked before.
void LearnFrom(Service& service, const std::string& uid, const C2S_Count& run);

// Gives the account everything there is.
void OpenEverything(Service& service, const std::string& uid);

}  // namespace vobrk
