#include "game/level/spawn/BaseBornItem.h"

#include "engine/world/FieldReader.h"
#include "engine/world/SerializeData.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/core/Conversions.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

constexpr FP Diagonal = Utils::ToMilliFP(1414);
const std::array<LvVector2, 8> BaseBornItem::AddNumPosOffsetMul{{
    {-1, 0},
    {1, 0},
    {0, 1},
    {0, -1},
    {-Diagonal, Diagonal},
    {Diagonal, Diagonal},
    {Diagonal, -Diagonal},
    {-Diagonal, -Diagonal},
}};

void BaseBornItem::ReadFields(FieldReader& reader) { reader.Read("aimToTarget", aimToTarget); }

void BaseBornItem::Awake() { followTra = GetComponent<LvFollowTransform2D>(); }

std::string BaseBornItem::FindValue(std::string_view key) const {
    auto* data = GetComponent<BuilderCreateSerializeData>();
    const std::string* value = data ? data->FindValue(key) : nullptr;
    return value ? *value : "";
}

void BaseBornItem::OnSyncedStart() {
    if (aimToTarget) bornRotate = aimToTarget->GetRotate(followTra->position());
}

void BaseBornItem::OnSyncedUpdate() {
    if (isStopUpdate) return;
    if (nextBornTime <= LockvaneManager::Time()) {
        nextBornTime += interval;
        OnBornTime();
    }
    if (destroyTime != -1 && destroyTime <= LockvaneManager::Time()) Destroy();
}

void BaseBornItem::OnCreate(SceneObject& object) {
    if (!std::exchange(isCalledOnCreateObj, true) && onCreateObj) onCreateObj(object);
}

void BaseBornItem::Destroy() {
    destroyTime = -1;
    if (auto tell = std::exchange(onDestroy, nullptr)) tell();
    GameResourceManager::SyncDestroy(Owner());
}

}  // namespace vobrk
