#pragma once
#include <string>

#include "service/kit/BegunRun.h"

// What a run costs is taken from the accounts when it begins, so that nothing is used in two runs: the
// leader's light factors, everybody's forged weapons and potions, and the vitality for the first map.
namespace vobrk::HeldCosts {

void Hold(Service& service, const std::string& room, const BegunRun& run);
// To be called once the player has got into the run. The first one who does uses up the light factors.
void UseUp(Service& service, const std::string& room, const std::string& uid);
void GiveBack(Service& service, const std::string& room, const std::string& uid = "");  // without uid: all
// Takes forged things again from a player who got them back, but has played the run without a connection.
// False if they are in another run by now.
bool TakeForgedAgain(Service& service, const std::string& room, const std::string& uid);

// The names under which the light factors and a map's vitality are settled, so that they are paid only once.
std::string FactorsOf(const std::string& room);
std::string VitalityOf(const std::string& room, int map);  // the first is 1

}  // namespace vobrk::HeldCosts
