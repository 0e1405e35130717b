#pragma once
#include "engine/base/Routine.h"
#include "engine/world/Component.h"

namespace vobrk {

// What a run costs those who enter it. The server takes each cost once, however often it hears of it.
class EntryCosts {
public:
    static void Pay(Component& scene);  // on entering a scene

    // Those that the local player has chosen are used up.
    static void UseLightFactors();

private:
    static Routine UseVitality();
    static void EnterAffixation();
};

}  // namespace vobrk
