#pragma once
#include <map>
#include <vector>

#include "game/config/tables/PlayerLevels.h"

namespace vobrk {

// The progress that decides about a player's next rank. The client offers a promotion and the service grants
// it by the same rules.
struct RankProgress {
    // Two more records in `levels`: how many runs have been settled, and the last layer of the echo dream
    // that was passed.
    static constexpr int runsPlayed = 100, dreamLayers = 101;

    struct Hero {
        int stars;  // -1: the player doesn't own this hero
        int talents;
        int skins;  // including the hero's own look
    };
    std::vector<Hero> heroes = {};
    std::map<int, int> levels = {};  // the highest level reached, by mode
    int bounties = 0, draws = 0, astrolabe = 0;
    bool hasEditedDeck = false;
};

bool IsMet(const NewHunterItemConfigRow& condition, const RankProgress& progress);
bool IsReached(const NewHunterConfigRow& rank, const RankProgress& progress);

}  // namespace vobrk
