#pragma once
#include "engine/base/Kept.h"

namespace vobrk {

enum class GameMode { Normal, PKMode, Escape, AllDeadPass, DeathMatch, Race, SurvivalRace };

// What the battle knows of the game around it. Written by whoever leads the level or opened the scene, before
// the players start or inside a tick: every client reads the same.
struct BattleState {
    GameMode curGameMode = GameMode::Normal;
    bool isGameOver = false;
    bool isChangeScene = false;  // the scene is being left

    bool isOnlyUI = false;                 // the lobby town behind its panels: nobody walks there
    bool isPreview = false;                // the player tries out a character: then they can walk there
    bool isPlayerChangeCharacter = false;  // a player becomes another character on the spot

    // The player only stands there to be looked at.
    bool isShowcase() const;

    bool isPKorDeathMatchMode() const {
        return curGameMode == GameMode::PKMode || curGameMode == GameMode::DeathMatch;
    }
};

inline Kept<BattleState> battleState{Lifetime::Scene};

}  // namespace vobrk
