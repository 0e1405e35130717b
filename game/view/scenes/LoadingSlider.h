#pragma once

namespace vobrk {

// The picture with a tip, for scenes that take a while to load or wait for somebody. After loading, it also
// changes how a battle at a higher difficulty looks.
class LoadingScreen {
public:
    static void Init();

    // Replaces the scene's tiles by those of the run's difficulty, and tells sprites to change as well.
    static void ChangeTile();
};

}  // namespace vobrk
