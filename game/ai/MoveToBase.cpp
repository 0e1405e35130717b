#include "game/ai/MoveToBase.h"

#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"

namespace vobrk {

void MoveToBase::ReadFields(FieldReader& reader) {
    reader.Read("sharePath", sharePath);
    reader.Read("isSync", isSync);
}

void MoveToBase::OnStart() {
    // This can't happen in OnAwake: a spawner gives an entity its tree before the entity has its row.
    const bool isBoss = holder->propertyConfigRow && holder->propertyConfigRow->CharacterType == 2;
    graphMask = isBoss ? 2 : 1;
    isFindPathAgain = false;
    const bool isShared = sharePath && LockvaneManager::Time() < bt->sharePathValidTime &&
                          bt->sharePathIndex < std::ssize(bt->sharePath);
    isAsyncFinding = false;
    if (!isShared) PathFind();
}

void MoveToBase::PathFind() {
    pathFinderNodeList.clear();
    isAsyncFinding = true;
    SetPathAsync();
}

// When the answer comes, the tree may already have other tasks, or this one may have asked again.
JobPathFindManager::CallBack MoveToBase::asyncCallBack() {
    return [self = Ref(this), request = ++requests](const std::vector<LvVector2>& nodes) {
        if (!self || self->requests != request) return;
        self->SetPathAsyncCallBack(nodes);
        self->AfterPathFind();
    };
}

void MoveToBase::SearchUnlessNear(const LvVector2& goal, decltype(JobPathFindManager::StartPath)* search) {
    if (LvVector2::DistanceSquared(Place(), goal) <= DistanceSqr) return PathFound({});
    search(Place(), goal, graphMask, isSync, asyncCallBack(), 0);
}

void MoveToBase::SetPathAsyncCallBack(const std::vector<LvVector2>& nodes) {
    pathFinderNodeList.insert(pathFinderNodeList.end(), nodes.begin(), nodes.end());
    RemoveUnuseNode();
}

// The path begins at the centre of the entity's cell, which may lie behind the entity.
void MoveToBase::RemoveUnuseNode() {
    auto& nodes = pathFinderNodeList;
    if (nodes.size() < 2) return;
    const LvVector2 end = nodes.back();
    if (LvVector2::DistanceSquared(nodes.front(), end) >= LvVector2::DistanceSquared(Place(), end)) {
        nodes.erase(nodes.begin());
    }
}

void MoveToBase::AfterPathFind() {
    isAsyncFinding = false;
    if (sharePath) {
        bt->sharePath = pathFinderNodeList;
        bt->sharePathValidTime = LockvaneManager::Time() + SharePathValidTime;
        bt->sharePathIndex = 0;
    } else {
        curPathFinderIndex = 0;
        SetTolerateTime();
    }
}

void MoveToBase::SetTolerateTime() {
    nextNodeTolerateTime = 0;
    if (curPathFinderIndex >= std::ssize(pathFinderNodeList)) return;
    const FP distance = LvVector2::Distance(Place(), pathFinderNodeList[curPathFinderIndex]);
    nextNodeTolerateTime = LockvaneManager::Time() + distance / holder->GetSpeed() + TolerateTime;
}

bool MoveToBase::IsLate() const { return LockvaneManager::Time() > nextNodeTolerateTime; }

TaskStatus MoveToBase::OnUpdate() {
    using enum TaskStatus;
    if (isAsyncFinding) return Running;
    if (isFindPathAgain && IsLate()) return Success;
    isFindPathAgain = false;
    if (bt->cannotRunMoveBehaviour) return Running;
    if (sharePath) {
        if (LockvaneManager::Time() >= bt->sharePathValidTime) return Success;
        return Follow(bt->sharePath, bt->sharePathIndex);
    }
    if (IsLate()) {
        if (curPathFinderIndex >= std::ssize(pathFinderNodeList) - 1) return Success;
        isFindPathAgain = true;
        PathFind();
        if (isAsyncFinding) return Running;
        isFindPathAgain = false;
        if (IsLate()) return Success;
    }
    return Follow(pathFinderNodeList, curPathFinderIndex);
}

TaskStatus MoveToBase::Follow(const TrackableList<LvVector2>& nodes, int& index) {
    if (index >= std::ssize(nodes)) return TaskStatus::Success;
    if (LvVector2::DistanceSquared(Place(), nodes[index]) <= DistanceSqr) {
        if (++index >= std::ssize(nodes)) return TaskStatus::Success;
        if (!sharePath) SetTolerateTime();
    }
    Move((nodes[index] - Place()).normalized());
    return TaskStatus::Running;
}

void MoveToBase::Move(const LvVector2& direction) {
    if (holder->physicsController) holder->physicsController->Move(direction);
}

}  // namespace vobrk
