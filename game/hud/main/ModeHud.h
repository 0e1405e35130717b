#pragma once

namespace vobrk {

// What only this scene's mode shows: a score, a shop, a vote. Each piece is a template that wires itself; it
// lies on the scene's glass and goes with it.
class ModeHud {
public:
    static void Load();
};

}  // namespace vobrk
