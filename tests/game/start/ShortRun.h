#pragma once
#include "game/config/tables/BigMaps.h"
#include "tests/game/config/TableRows.h"
#include "tests/game/start/MadeRoom.h"

namespace vobrk {

// From now on this long run has one room, another one of two to choose from, and the final one. Each leads on
// by itself after a second.
//     ShortenRun("LongMapFirst");   // once the tables are there
inline void ShortenRun(const std::string& run, int difficulty = 0) {
    for (const char* room : {"ShortA", "ShortB", "ShortC", "ShortEnd"})
        AddRoom(room, "", R"(, ["HaveFactor", "NoAll"], ["AutoChangeScene", "1000"])");
    LoadRows<LongBigMapConfig>({{{"ID", run},
                                 {"Difficulty", std::to_string(difficulty)},
                                 {"LengthNum", "1"},
                                 {"BigMap", "BigMapFirst"},
                                 {"Probability", "1000"},
                                 {"Num", "1"},
                                 {"AfterBigMapSceneNum", "1"},
                                 {"SceneName", "ShortEnd"}}});
    std::vector<Cells> layouts;
    const char* use = difficulty > 0 ? "1" : "0";
    for (const char* id : {"1", "2", "3", "4"})
        layouts.push_back(
            {{"ID", id}, {"UseType", use}, {"Level1", "0"}, {"Level2", "0;2"}, {"PathMapping", "1"}});
    LoadRows<NewBigMapConfig>(layouts);
    LoadRows<BigMapConfig>(
        {{{"ID", "BigMapFirst0"}, {"SceneName", "ShortA;ShortB"}, {"Probability", "500;500"}},
         {{"ID", "BigMapFirst2"}, {"SceneName", "ShortC"}, {"Probability", "1000"}}});
}

}  // namespace vobrk
