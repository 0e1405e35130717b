#include "game/battle/BattleState.h"

#include "game/battle/Looks.h"
#include "game/battle/Notices.h"
#include "game/battle/Talk.h"
#include "game/core/SceneName.h"

namespace vobrk {

bool BattleState::isShowcase() const { return SceneName::IsLobby() && isOnlyUI && !isPreview; }

}  // namespace vobrk
