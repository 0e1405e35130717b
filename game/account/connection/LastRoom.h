#pragma once
#include <string>

// The room that this account was in last, on this device: the way back into it is offered after a new start.
namespace vobrk::LastRoom {

std::string Name();  // empty: there is nothing to go back to
void Set(const std::string& name);

}  // namespace vobrk::LastRoom
