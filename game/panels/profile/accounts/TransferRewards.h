#pragma once
#include <string>
#include <vector>

#include "game/config/TransferGifts.h"
#include "game/protocol/messages/TransferMessages.h"

// What welcomes whoever has moved here from the test server.
namespace vobrk::TransferRewards {

using TransferGifts::Choice;
using enum TransferGifts::Choice;

const S2C_TransferRewardView& Data();  // as the account has it
const BaseProtocol::Strings& Offers(Choice choice);
int PlaceOf(Choice choice, const std::string& id);  // among them; -1: it isn't offered
int Taken(Choice choice, const std::string& id);    // how often it was chosen
int Left(Choice choice);                            // how many can still be

Choice ChoiceOf(const std::string& card);
void Choose(Choice choice, const std::string& id);  // asks for it, or says that none is left

}  // namespace vobrk::TransferRewards
