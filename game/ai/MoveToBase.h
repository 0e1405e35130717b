#pragma once
#include "engine/sim/paths/JobPathFindManager.h"
#include "game/ai/HolderTask.h"

namespace vobrk {

// Moves its entity along a path on the grid; subclasses say where to. If the entity is too slow, a new path
// is searched. The task succeeds at the end of the path, and also if there is no path.
class MoveToBase : public HolderTask<Action>, public Object {
public:
    void ReadFields(FieldReader& reader) override;
    void OnStart() override;
    TaskStatus OnUpdate() override;
    void OnEnd() override { pathFinderNodeList.clear(); }

protected:
    static constexpr FP SharePathValidTime = 3;
    static constexpr FP TolerateTime = 1;           // later than expected at the next point
    static constexpr FP DistanceSqr = FP::Quarter;  // so near counts as arrived

    // Starts the search for a path, and gives it asyncCallBack(). If no search is needed, call PathFound,
    // which answers at once.
    virtual void SetPathAsync() = 0;
    JobPathFindManager::CallBack asyncCallBack();
    void PathFound(const std::vector<LvVector2>& nodes) { asyncCallBack()(nodes); }
    void SearchUnlessNear(const LvVector2& goal, decltype(JobPathFindManager::StartPath)* search);

    virtual void SetPathAsyncCallBack(const std::vector<LvVector2>& nodes);
    virtual void AfterPathFind();
    virtual void SetTolerateTime();
    virtual void Move(const LvVector2& direction);
    void RemoveUnuseNode();

    bool sharePath = false;  // uses one path together with the tree's other tasks that have this set
    bool isSync = false;     // the search answers at once
    int graphMask = 1;
    TrackableList<LvVector2> pathFinderNodeList;
    int curPathFinderIndex = 0;
    FP nextNodeTolerateTime;
    bool isAsyncFinding = false;

private:
    void PathFind();
    bool IsLate() const;
    TaskStatus Follow(const TrackableList<LvVector2>& nodes, int& index);

    bool isFindPathAgain = false;
    int requests = 0;  // counts the searches: only the last one's answer is used
};

}  // namespace vobrk
