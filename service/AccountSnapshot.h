#pragma once
#include "service/Service.h"

namespace vobrk {

// All that a client is told about its account after a login, except for the return code.
S2C_Login Snapshot(Service& service, const std::string& uid);

}  // namespace vobrk
