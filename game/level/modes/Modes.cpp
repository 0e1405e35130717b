// Finds a scene's mode by its name, and adds the rules of that mode.
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/core/SceneName.h"
#include "game/level/modes/EchoDreamLevel.h"
#include "game/level/modes/EvacuateVote.h"
#include "game/level/modes/HomeScore.h"
#include "game/level/modes/KillScores.h"
#include "game/level/modes/SkyBattleScore.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<IDBScore> idbScore;
const Kinds<Component>::Of<SZScore> szScore;
const Kinds<Component>::Of<SeasonScore> seasonScore;
const Kinds<Component>::Of<SkyBattleScore> skyBattleScore;
const Kinds<Component>::Of<HomeScore> homeScore;
const Kinds<Component>::Of<EchoDreamLevel> echoDreamLevel;
const Kinds<Component>::Of<EvacuateVote> evacuateVote;

struct ModeOfScene : SceneCompanion {
    void Awake(CustomLockvaneManager& scene) override {
        SceneObject& lead = *scene.Owner();
        if (SceneName::IsSkyBottle()) {
            lead.AddComponent<SkyBattleScore>();
        } else if (SceneName::IsIDB()) {
            lead.AddComponent<IDBScore>();
        } else if (SceneName::IsEchoDream()) {
            lead.AddComponent<EchoDreamLevel>();
        } else if (SceneName::IsDreamDramaMap()) {
            lead.AddComponent<HomeScore>();
        } else if (SceneName::IsSZBattle()) {
            lead.AddComponent<SZScore>();
        } else if (SceneName::IsSeason()) {
            lead.AddComponent<SeasonScore>();
            lead.AddComponent<EvacuateVote>();
        }
    }
};
const Kinds<SceneCompanion>::Of<ModeOfScene> registered;

}  // namespace

}  // namespace vobrk
