#include "game/hud/results/RunWay.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/tables/BigMaps.h"
#include "game/config/tables/Properties.h"
#include "game/core/TextUtils.h"
#include "game/level/flow/ProcessManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RunMap.h"

namespace vobrk {

namespace {

// The bosses that were beaten, in their order.
std::vector<std::string> BossHeads() {
    std::vector<std::string> heads;
    const ProcessManager* level = ProcessManager::Instance();
    if (!level || !level->countDic.contains(-1)) return heads;
    for (int64_t mark : level->countDic.at(-1))
        if (const auto* boss = ProcessManager::BossOf(mark)) heads.push_back(boss->BossBloodSpritePath);
    return heads;
}

}  // namespace

RunWay RunWay::OfRun(int passed) {
    switch (RoomCustomDataManager::Instance()->gameType) {
        case GameType::Tower:
            return OfFloors(passed, 25, 5);
        case GameType::DeepDark:
            return OfFloors(passed, 50, 10);
        case GameType::SkyBattle:
            return OfLevels(passed, 1, 1);
        case GameType::LongMap:
            return OfLongMap(passed);
        default:
            return {};
    }
}

RunWay RunWay::OfLevels(int passed, int count, int step) {
    RunWay way;
    for (int at = 0; at <= count; at += step) way.marks.push_back({at, std::to_string(at)});
    way.curLevel = std::min(passed, count);
    return way;
}

RunWay RunWay::OfFloors(int passed, int count, int step) {
    RunWay way = OfLevels(passed + 1, count, step);  // to where it ended
    way.passedFloors = passed;
    return way;
}

// Stages, and after the last one the end of the run, which is as long as a stage.
RunWay RunWay::OfLongMap(int passed) {
    const RoomState& run = *RoomCustomDataManager::Instance();
    const auto* row = LongBigMapConfig::Instance->TryGet(run.specialMapRow);
    const int length = run.difficulty < 1 ? 5 : 6;
    const int count = row ? row->Num : 3;
    const std::vector<std::string> heads = BossHeads();
    RunWay way;
    for (int i = 0; i <= count + 1; i++) {
        Mark mark{i * length, Text("{0}-{1}", i, length)};
        if (i == 0) mark.text = "0";
        if (i == count + 1) mark.text = Utils::GetTranslationSafely("终关");
        if (i > 0 && i <= std::ssize(heads)) mark.icon = heads[static_cast<size_t>(i - 1)];
        way.marks.push_back(mark);
    }
    way.curLevel = passed < count * length ? passed + 1 : way.End();
    way.stages.length = length;
    for (int map : run.specialMapIntArray) {
        const bool isKnown = row && map >= 0 && map < std::ssize(row->BigMap);
        way.stages.names.push_back(isKnown ? RunMap::NameOf(row->BigMap[static_cast<size_t>(map)]) : "");
    }
    return way;
}

std::string RunWay::LevelText(int level) const {
    if (stages.length == 0)
        return passedFloors > 0 ? Utils::FormatTerm("通过n层", std::min(level, passedFloors)) : std::string();
    const int last = marks[marks.size() - 2].at;
    if (level > last) return marks.back().text;
    const int stage = std::max(level - 1, 0) / stages.length;
    const std::string name = stage < std::ssize(stages.names) ? stages.names[static_cast<size_t>(stage)] : "";
    return Text("{0}{1}{2}-{3}", name, name.empty() ? "" : "  ", stage + 1, level - stage * stages.length);
}

}  // namespace vobrk
