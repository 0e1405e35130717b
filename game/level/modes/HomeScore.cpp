#include "game/level/modes/HomeScore.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Protocol16.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Spawns.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/triggers/TriggerAction.h"
#include "game/lockstep/Later.h"

namespace vobrk {

void HomeScore::Awake() {
    ModeScore::Awake();
    using Event = EventName::GameEvent;
    EventDispatcher& events = EventDispatcher::Instance();
    events.AddListener(Event::OnBrushTime, On(this, &HomeScore::OnWave));
    events.AddListener(EventName::DailyTaskEvent::OnKillEnemy, On(this, &HomeScore::OnKillEnemy));
    events.AddListener(Event::OnPlayerCharacterDead, On(this, &HomeScore::OnPlayerCharacterDead));
    events.AddListener(Event::OnMonsterCharacterDead, On(this, &HomeScore::OnHomeDead));
}

std::vector<uint8_t> HomeScore::Serialize() {
    StreamBuffer bytes;
    Protocol16::SerializeInteger(bytes, totalScore);
    return bytes.ToArray();
}

void HomeScore::DeSerialize(StreamBuffer& saved) { totalScore = Protocol16::DeserializeInteger(saved); }

int HomeScore::WaveOf(const std::string& row) {
    constexpr std::string_view mark = "_ware";
    const size_t place = row.rfind(mark);
    const std::string number = place == row.npos ? "" : row.substr(place + mark.size());
    const bool isNumber = !number.empty() && number.find_first_not_of("0123456789") == number.npos;
    return isNumber ? BaseTypeTranslate::ToInt(number) : 0;
}

void HomeScore::OnWave(const BigAIBornConfigRow* row, FP) { wave = std::max(wave, WaveOf(row->ID)); }

void HomeScore::OnKillEnemy(PropertyHolder*, PropertyHolder* killed, const DamageParam*) {
    if (!IsCounting()) return;
    totalKill += killed->propertyConfigRow->KillCharacterscore;
    totalScore += killed->propertyConfigRow->KillCharacterscore;
}

void HomeScore::OnPlayerCharacterDead(PropertyHolder* holder) {
    constexpr int ReviveSeconds = 5;
    Raise(EventName::GameEvent::OnNewReviveTimeCountDown, ReviveSeconds, holder);
    Later(ReviveSeconds, [dead = LifeRef(holder)] {
        if (dead && dead->isDead()) dead->Reborn(true, true);
    });
}

void HomeScore::OnHomeDead(PropertyHolder* holder) {
    if (holder->propertyConfigRow->ID != Home) return;
    ProcessManager::Instance()->SpecialTargetDeadFail();
    Raise(EventName::GameEvent::OnShowBanner, int(BannerColor::Red), std::string("家园被毁"), std::string());
}

}  // namespace vobrk
