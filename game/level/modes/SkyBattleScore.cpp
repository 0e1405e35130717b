#include "game/level/modes/SkyBattleScore.h"

#include "engine/base/Protocol16.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Properties.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/level/flow/ProcessManager.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

const std::vector<int>& BoxScores() { return AffixationConfig::Instance->Get("SkyBattle")->OpenBoxNeedNum; }

}  // namespace

SkyBattleScore::Scores SkyBattleScore::GetScore() {
    const auto* score = Of<SkyBattleScore>();
    if (!score) return {};
    return {score->mobseScore, score->eliteScore, score->totalScore, score->curBoxIndex};
}

int SkyBattleScore::NextBoxScore() const {
    const std::vector<int>& scores = BoxScores();
    if (scores.empty()) return 0;
    return scores[std::min<size_t>(curBoxIndex, scores.size() - 1)];
}

void SkyBattleScore::Awake() {
    ModeScore::Awake();
    using Event = EventName::GameEvent;
    EventDispatcher& events = EventDispatcher::Instance();
    events.AddListener(Event::OnSurviveCountDown, On(this, &SkyBattleScore::StopAtSeconds));
    events.AddListener(Event::OnDelayTriggerFindWarpGate, On(this, &SkyBattleScore::StopAfter));
    events.AddListener(Event::OnPortalAppear, On(this, &SkyBattleScore::StopAt));
}

void SkyBattleScore::OnSyncedStart() {
    ModeScore::OnSyncedStart();
    EarnBoxes();
}

void SkyBattleScore::StopAfter(FP delay) { stopTime = LockvaneManager::Time() + delay; }
void SkyBattleScore::StopAtSeconds(float time) {  // allowed: the same
    stopTime = FP::FromFloat(time);               // allowed: the same
}

void SkyBattleScore::OnSyncedUpdate() {
    if (stopTime > 0 && LockvaneManager::Time() >= stopTime) IsAdd = false;
}

std::vector<uint8_t> SkyBattleScore::Serialize() {
    StreamBuffer bytes;
    for (int value : GetScore()) Protocol16::SerializeInteger(bytes, value);
    return bytes.ToArray();
}

void SkyBattleScore::DeSerialize(StreamBuffer& saved) {
    for (int* value : {&mobseScore, &eliteScore, &totalScore, &curBoxIndex}) {
        *value = Protocol16::DeserializeInteger(saved);
    }
}

void SkyBattleScore::Killed(PropertyHolder& monster) {
    if (!IsAdd || CampManager::GetCampName(monster.Owner()) != CampName::Camp_2) return;
    const PropertyConfigRow& row = *monster.propertyConfigRow;
    if (row.CharacterType == 0) mobseScore++;
    if (row.CharacterType == ProcessManager::Elite) eliteScore++;
    totalScore += row.KillCharacterscore;
    EarnBoxes();
}

void SkyBattleScore::EarnBoxes() {
    const std::vector<int>& scores = BoxScores();
    const int boxes = static_cast<int>(scores.size());
    while (curBoxIndex < boxes && totalScore >= scores[curBoxIndex]) curBoxIndex++;
    if (curBoxIndex >= boxes) IsAdd = false;
}

}  // namespace vobrk
