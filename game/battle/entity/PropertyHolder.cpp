#include "game/battle/entity/PropertyHolder.h"
