#pragma once
#include "engine/world/Component.h"

namespace vobrk {

// On a widget that only fingers press: the mouse reaches what lies behind it.
class PassesMouse : public Component {};

}  // namespace vobrk
