#pragma once
#include <string>
#include <vector>

#include "game/config/TransferGifts.h"
#include "game/protocol/messages/TransferMessages.h"

// The gifts for players who have moved here from the test server.
namespace vobrk::TransferRewards {

using TransferGifts::Choice;
using enum TransferGifts::Choice;

const S2C_TransferRewardView& Data();  // the account's data
const BaseProtocol::Strings& Offers(Choice choice);
int PlaceOf(Choice choice, const std::string& id);  // its place in the offers; -1: not offered
int Taken(Choice choice, const std::string& id);    // how often it was chosen
int Left(Choice choice);                            // how many more can be chosen

Choice ChoiceOf(const std::string& card);
void Choose(Choice choice, const std::string& id);  // sends the request, or says that none is left

}  // namespace vobrk::TransferRewards
