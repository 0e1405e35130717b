#pragma once
#include <string>

#include "game/protocol/messages/BoxMessages.h"
#include "service/Service.h"

// The chests that open as players spend vitality. Some come back each day, others each week.
namespace vobrk::EnergyBoxes {

S2C_AbyssBoxInfoData Of(Service& service, const std::string& uid);
void Fill(Service& service, const std::string& uid, int energy);  // within a step of the service

}  // namespace vobrk::EnergyBoxes
