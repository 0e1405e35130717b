#pragma once
#include <string>

#include "game/protocol/messages/VitalityMessages.h"
#include "service/Service.h"

// Points that an account spends on runs, and that come back with time.
namespace vobrk::Vitality {

VitalityData Of(Service& service, const std::string& uid);
// Spends at most what is there. Returns how much that was.
int Spend(Service& service, const std::string& uid, int points);
void GiveBack(Service& service, const std::string& uid, int points);

}  // namespace vobrk::Vitality
