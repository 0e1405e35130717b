#pragma once

namespace vobrk::GameType {

// The modes of runs that differ in more than their tables. Rooms, tables and the server store the numbers.
enum {
    Tower = 1,
    LongMap = 2,
    Chain = 3,
    DreamDrama = 4,
    DeepDark = 5,
    ActivitySpecial = 6,
    SZBattle = 7,
    SeasonAdventure = 8,
    NewTw = 11,
    ImmortalDemon = 12,
    EchoDream = 13,
};

}  // namespace vobrk::GameType
