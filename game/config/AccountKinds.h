#pragma once

// How accounts are told apart, as messages say it.
namespace vobrk::AccountKinds {

// By which way one logs in. Again: as whoever has entered on this device before.
enum LoginType { Again = -1, Guest, ByEmail, ByChannel = 6 };

constexpr int identityIsKnown = 2;  // as a realType: one may play without limit

}  // namespace vobrk::AccountKinds
