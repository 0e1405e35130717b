#pragma once
#include <string>

#include "game/protocol/messages/SettlementMessages.h"
#include "service/Service.h"

// How accounts grow. To be called within a step of the service.
namespace vobrk {

// What a run, with amounts that can be believed, has taught its player.
void LearnFrom(Service& service, const std::string& uid, const C2S_Count& run);

// Gives the account all there is.
void OpenEverything(Service& service, const std::string& uid);

}  // namespace vobrk
