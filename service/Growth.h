#pragma once
#include <string>

#include "game/protocol/messages/PlayerDataMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/Service.h"

// How accounts grow. To be called within a step of the service.
namespace vobrk {

// What a run, with amounts that can be believed, has taught its player. As long as no panel promotes hunters, ranks
// come by themselves with enough experience: what they bring is added to the news.
void LearnFrom(Service& service, const std::string& uid, const C2S_Count& run, S2C_OpenBox& news);

// Gives the account all there is.
void OpenEverything(Service& service, const std::string& uid);

}  // namespace vobrk
