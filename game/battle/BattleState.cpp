#include "game/battle/BattleState.h"

#include "game/battle/Looks.h"
#include "game/battle/Notices.h"
#include "game/battle/Talk.h"
