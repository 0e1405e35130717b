#pragma once

// Kinds of accounts, as messages number them.
namespace vobrk::AccountKinds {

// How a player logs in. `Again` means the account that was last used on this device.
enum LoginType { Again = -1, Guest, ByEmail, ByChannel = 6 };

constexpr int identityIsKnown = 2;  // as a realType: there is no limit to the time of play

}  // namespace vobrk::AccountKinds
