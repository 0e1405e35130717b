#pragma once
#include "service/Service.h"

namespace vobrk {

// Counts all draws of an account, for the rewards of NewPlayerRevelConfig.
enum class DrawKind { Cards = 1, Sigils, Relics };

int DrawsOf(Service& service, const std::string& uid, DrawKind kind);
void CountDraws(Service& service, const std::string& uid, DrawKind kind, int num);

}  // namespace vobrk
