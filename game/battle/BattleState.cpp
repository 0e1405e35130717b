#include "game/battle/BattleState.h"

#include "game/battle/Looks.h"
#include "game/battle/Notices.h"
