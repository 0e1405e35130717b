#pragma once

namespace vobrk {

// What only this scene's mode shows: a score, a shop, a vote. Each piece is a template that wires itself. It
// lies on the scene's canvas and goes with it.
class ModeHud {
public:
    static void Load();
};

}  // namespace vobrk
