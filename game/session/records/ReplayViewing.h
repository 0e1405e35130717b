#pragma once

namespace vobrk {

// Shows a recorded run again, level by level: alone, or with all others in the room, who then see what its
// leader shows them. ReplayRecord says which run, which level and from which tick on.
class ReplayViewing {
public:
    static void Init();          // once, when the game starts
    static void OnSceneStart();  // the level's first ticks are skipped as far as is wanted
};

}  // namespace vobrk
