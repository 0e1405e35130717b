#pragma once
#include <string>

#include "service/Service.h"

namespace vobrk {

// Players with a month card are revived for free, and can gather more vitality.
bool HasMonthCard(Service& service, const std::string& uid);

}  // namespace vobrk
