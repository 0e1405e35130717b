#pragma once
#include "engine/base/AABB.h"
#include "game/level/traps/BaseTrap.h"

namespace vobrk {

// A trap that moves along its children "MovePos…", once or for ever.
class MoveTrap1 : public BaseTrap {
public:
    std::vector<LvVector2> GetBeatBackDirectionArray(
        const std::vector<FastPhysicsItem*>& items) const override;

    // Makes the ground under it impassable for characters that look for a way.
    void UpdatePathFinderGraph();

    void OnSyncedStart() override;
    void OnSyncedUpdate() override;

private:
    struct Point {
        LvVector2 place;
        FP needTime, waitTime;  // to get there, and to wait there
    };
    void ReadPath();
    void FindNextPoint();

    static constexpr int Stopped = -2;

    std::vector<Point> points;
    bool isLoop = false;
    bool isCenterBeatBack = false;  // pushes characters away from itself, not along its way
    int curTargetPoint = -1;
    LvVector2 moveDistancePerDelta;
    FP nextMoveTime, arriveTime;
    LvVector2 halfHitSize;
};

}  // namespace vobrk
