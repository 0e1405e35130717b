#pragma once
#include "game/battle/players/CustomLockvaneManager.h"

namespace vobrk {

// What a run costs those who enter it. The server takes each cost once, however often it hears of it.
class EntryCosts : public SceneCompanion {
public:
    void Awake(CustomLockvaneManager& scene) override;

    // Those that the local player has chosen are used up.
    static void UseLightFactors();

private:
    static Routine UseVitality();
    static void EnterAffixation();
};

}  // namespace vobrk
