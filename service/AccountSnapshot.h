#pragma once
#include "service/Service.h"

namespace vobrk {

// The account as its client is told of it after a login, in all but the return code.
S2C_Login Snapshot(Service& service, const std::string& uid);

}  // namespace vobrk
