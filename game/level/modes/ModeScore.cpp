#include "game/level/modes/ModeScore.h"

#include "engine/base/StreamBuffer.h"
#include "game/battle/BattleState.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/level/flow/ProcessManager.h"

namespace vobrk {

void ModeScore::Awake() {
    current = this;
    EventDispatcher& events = EventDispatcher::Instance();
    events.AddListener(EventName::GameEvent::OnCharacterCreate, On(this, &ModeScore::OnCharacterCreate));
    events.AddListener(EventName::GameEvent::OnMonsterCharacterDead,
                       On(this, &ModeScore::OnMonsterCharacterDead));
}

void ModeScore::OnSyncedStart() {
    RoomCustomDataManager::RegisterCustomSerialize(this);
    StreamBuffer saved(RoomCustomDataManager::Instance()->GetCustomSerialize(customSerializeName()));
    if (saved.Length() > 0) DeSerialize(saved);
}

void ModeScore::OnDestroy() { RoomCustomDataManager::RemoveCustomSerialize(this); }

bool ModeScore::IsCounting() const { return !battleState->isGameOver; }

void ModeScore::OnMonsterCharacterDead(PropertyHolder* holder) {
    if (IsCounting()) Killed(*holder);
}

void ModeScore::OnCharacterCreate(PropertyHolder* holder) {
    if (holder->propertyConfigRow->CharacterType != ProcessManager::Boss || !holder->health) return;
    holder->health->onStateChange.Add(Listener<>([score = Ref(this), boss = LifeRef(holder)] {
        if (score && boss) score->UpdateBoss(*boss.Get());
    }));
}

void ModeScore::UpdateBoss(const PropertyHolder& boss) {
    if (!IsCounting()) return;
    const int points = BossPoints(boss.health->maxHP, boss.health->curHP());
    AddPoints(points - scoreBoss);
    scoreBoss = points;
}

}  // namespace vobrk
