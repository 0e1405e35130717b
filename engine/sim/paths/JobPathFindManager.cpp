#include "engine/sim/paths/JobPathFindManager.h"

#include <utility>

#include "engine/base/AsyncUpdate.h"
#include "engine/base/Jobs.h"
#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/base/LvRandom.h"
#include "engine/sim/paths/PathJob.h"

namespace vobrk {

namespace {

struct Request {
    PathFindDataStruct data;
    JobPathFindManager::CallBack callBack;
    std::vector<LvVector2> path;
};

struct State {
    ~State() { pathFindJobHandle.Wait(); }

    std::vector<const GridGraph*> graphs;
    std::vector<GridGraphStruct> gridGraphArray;
    std::vector<Request> asked;     // in this tick
    std::vector<Request> searched;  // belong to the jobs until they are answered
    Jobs::Handle pathFindJobHandle;
};
Kept<State> state{Lifetime::Scene};

}  // namespace

void JobPathFindManager::Init(std::vector<const GridGraph*> graphs) {
    if (!state->graphs.empty()) return Log::Error("JobPathFindManager.pathFindList没有正常释放");
    state->graphs = std::move(graphs);
    UpdateGridGraph();
}

void JobPathFindManager::Destroy() {
    state->pathFindJobHandle.Wait();
    *state = {};
}

void JobPathFindManager::UpdateGridGraph() {
    if (state->graphs.empty()) return Log::Error("JobGridGraph没有初始化");
    // The answer to a cast may open a gate while the last tick's paths are still searched.
    state->pathFindJobHandle.Wait();
    state->gridGraphArray.clear();
    for (const GridGraph* graph : state->graphs) state->gridGraphArray.push_back(*graph);
}

void JobPathFindManager::StartPath(LvVector2 start, LvVector2 end, int graphMask, bool isSync,
                                   CallBack callBack, int modifier) {
    PathFind(PathType::ABPath, start, end, graphMask, isSync, std::move(callBack), 0, modifier);
}

void JobPathFindManager::StartABRandomPath(LvVector2 start, LvVector2 end, int graphMask, bool isSync,
                                           CallBack callBack, int modifier) {
    PathFind(PathType::ABRandomPath, start, end, graphMask, isSync, std::move(callBack), 0, modifier);
}

void JobPathFindManager::StartRandomPath(LvVector2 start, LvVector2 end, int graphMask, bool isSync,
                                         CallBack callBack, int modifier) {
    PathFind(PathType::RandomPath, start, end, graphMask, isSync, std::move(callBack), 0, modifier);
}

void JobPathFindManager::FleePath(LvVector2 start, LvVector2 end, int searchLength, int graphMask,
                                  bool isSync, CallBack callBack, int modifier) {
    PathFind(PathType::FleePath, start, end, graphMask, isSync, std::move(callBack), searchLength, modifier);
}

void JobPathFindManager::PathFind(PathType pathType, LvVector2 start, LvVector2 end, int graphMask,
                                  bool isSync, CallBack callBack, int searchLength, int modifier) {
    PathFindDataStruct data{pathType, start, end, graphMask & 1 ? 0 : 1, 0, searchLength, modifier};
    // The seed is drawn here, in the order of the simulation, and not where the search runs.
    if (pathType != PathType::ABPath) {
        data.seek = static_cast<uint32_t>(LvRandom::Range(1, 100000, RandomSeedType::Normal));
    }
    if (IsAsyncUpdate && !isSync) {
        state->asked.push_back({data, std::move(callBack), {}});
    } else {
        callBack(PathJob::Execute(state->gridGraphArray, data));
    }
}

void JobPathFindManager::RunJob() {
    if (!state->searched.empty()) return Log::Error("pathFindJobHandle还在运行");
    state->searched = std::exchange(state->asked, {});
    const auto search = [all = &*state](int index) {
        Request& request = all->searched[index];
        request.path = PathJob::Execute(all->gridGraphArray, request.data);
    };
    const int count = static_cast<int>(state->searched.size());
    if (count > 10) {
        state->pathFindJobHandle = Jobs::ForEach(count, 10, search);
        return;
    }
    // So few take less time than waking a worker.
    for (int i = 0; i < count; i++) Contained("job", [&] { search(i); });
}

void JobPathFindManager::RunAfterJob() {
    state->pathFindJobHandle.Wait();
    for (Request& request : std::exchange(state->searched, {})) {
        Contained("path answer", [&] { request.callBack(request.path); });
    }
}

bool JobPathFindManager::IsComplete() { return state->pathFindJobHandle.IsDone(); }

}  // namespace vobrk
