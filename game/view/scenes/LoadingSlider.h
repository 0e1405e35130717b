#pragma once

namespace vobrk {

// The picture with a tip for scenes that take a while to load, or have to wait for somebody. Once one has
// loaded, a battle at a higher difficulty looks different, too.
class LoadingScreen {
public:
    static void Init();

    // Swaps the scene's tiles for those of the run's difficulty, and tells sprites that do the same.
    static void ChangeTile();
};

}  // namespace vobrk
