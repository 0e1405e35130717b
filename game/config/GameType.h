#pragma once

namespace vobrk::GameType {

// The modes of runs that differ in more than their tables. Rooms, tables and the server store the numbers;
// texts, pictures and marks go by the names.
enum Mode : int {
    Tower = 1,
    LongMap = 2,
    SkyBattle = 3,
    DreamDrama = 4,
    DeepDark = 5,
    ActivityGamePlay = 6,
    SZBattle = 7,
    SeasonAdventure = 8,
    NewTw = 11,
    IDB = 12,
    EchoDream = 13,
};

}  // namespace vobrk::GameType
