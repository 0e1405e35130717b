#pragma once

namespace vobrk {

class BattleView {
public:
    static void Init();  // what battles tell the screen is shown from here on
};

}  // namespace vobrk
