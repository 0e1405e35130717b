#include "game/run/CarryOver.h"
