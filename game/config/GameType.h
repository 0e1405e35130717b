#pragma once

namespace vobrk::GameType {

// The modes of runs. Rooms, tables and the server store the numbers. Texts, pictures and marks use the names.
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
