#pragma once
#include "game/ui/Opens.h"

namespace vobrk {

void OpensInGameStore(Widget& button);  // of the two-camp battle, where its level has one

}  // namespace vobrk
