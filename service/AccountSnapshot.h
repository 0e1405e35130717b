#pragma once
#include "game/protocol/messages/LoginMessages.h"
#include "service/Accounts.h"

namespace vobrk {

// The account as the client wants it after a login: complete enough to enter the lobby.
S2C_Login Snapshot(const Account& account, const std::map<int, int>& balances, const VitalityData& vitality,
                   int64_t now);

}  // namespace vobrk
