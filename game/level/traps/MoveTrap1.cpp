#include "game/level/traps/MoveTrap1.h"

#include "engine/base/Kinds.h"
#include "engine/world/SerializeData.h"
#include "game/battle/objects/LegalPosition.h"
#include "game/level/SizeSerialize.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<MoveTrap1> registered;
}

void MoveTrap1::ReadPath() {
    for (int i = 0; i < Owner()->ChildCount(); i++) {
        SceneObject* child = Owner()->Child(i);
        auto* data = child->GetComponent<SerializeData>();
        if (!data || child->name.find("MovePos") == std::string::npos) continue;
        const FP needTime = TimeOf(*data, "MoveNeedTime");
        if (needTime <= 0) {
            Log::Error("{0}: {1} needs a MoveNeedTime", Owner()->name, child->name);
            continue;
        }
        points.push_back(
            {child->GetComponent<LvFollowTransform2D>()->position(), needTime, TimeOf(*data, "WaitTime")});
    }
    auto isSet = [this](std::string_view key) {
        const std::string* value = serializeData->FindValue(key);
        return value && *value == "1";
    };
    isLoop = isSet("IsLoop");
    isCenterBeatBack = isSet("IsCenterBeatBack");
}

void MoveTrap1::OnSyncedStart() {
    BaseTrap::OnSyncedStart();
    ReadPath();
    if (sizeSerialize) halfHitSize = sizeSerialize->size * FP::Half;
    if (points.empty()) {
        curTargetPoint = Stopped;
        return;
    }
    FindNextPoint();
    lvTransform2D()->Glide();
}

void MoveTrap1::FindNextPoint() {
    const int count = static_cast<int>(points.size()), previous = curTargetPoint;
    curTargetPoint++;
    if (isLoop) curTargetPoint %= count;
    if (curTargetPoint == count) {
        curTargetPoint = Stopped;
        return;
    }
    const Point& point = points[curTargetPoint];
    const FP wait = curTargetPoint == 0 ? delayTime : points[previous].waitTime;
    moveDistancePerDelta =
        (point.place - lvTransform2D()->position()) / point.needTime * LockvaneManager::DeltaTime();
    nextMoveTime = LockvaneManager::Time() + wait;
    arriveTime = nextMoveTime + point.needTime;
}

void MoveTrap1::OnSyncedUpdate() {
    BaseTrap::OnSyncedUpdate();
    if (curTargetPoint == Stopped) return;
    const FP now = LockvaneManager::Time();
    if (now >= arriveTime) {
        lvTransform2D()->SetPosition(points[curTargetPoint].place);
        FindNextPoint();
        if (curTargetPoint == Stopped) return;
    }
    if (now >= nextMoveTime) lvTransform2D()->SetPosition(lvTransform2D()->position() + moveDistancePerDelta);
}

std::vector<LvVector2> MoveTrap1::GetBeatBackDirectionArray(
    const std::vector<FastPhysicsItem*>& items) const {
    if (isCenterBeatBack) return BaseTrap::GetBeatBackDirectionArray(items);
    return std::vector<LvVector2>(items.size(), moveDistancePerDelta.normalized());
}

void MoveTrap1::UpdatePathFinderGraph() {
    const LvVector2 place = lvTransform2D()->position();
    Utils::UpdatePathFinderGraph(AABB(place - halfHitSize, place + halfHitSize), false, false);
}

}  // namespace vobrk
