#pragma once
#include "service/Service.h"

namespace vobrk {

// Draws of an account, from the first one on, as the rewards of NewPlayerRevelConfig count them.
enum class DrawKind { Cards = 1, Sigils, Relics };

int DrawsOf(Service& service, const std::string& uid, DrawKind kind);
void CountDraws(Service& service, const std::string& uid, DrawKind kind, int num);

}  // namespace vobrk
