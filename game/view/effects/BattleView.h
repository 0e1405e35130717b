#pragma once

namespace vobrk {

class BattleView {
public:
    static void Init();  // from here on the screen shows what battles report
};

}  // namespace vobrk
