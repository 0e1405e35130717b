#pragma once
#include <string>
#include <vector>

#include "engine/base/Text.h"

namespace vobrk {

// What happened in a run, in order. It is played in a process of its own, which tells it line by line.
//     room Pond 1 bow_001Weapon   where, how far the run is, with what in hand
//     born Wolf 7.2          who has appeared, how far from the hero
//     hit Goblin GoblinBlow 1 5 3 8.2    by whom, with what, how hard, health and shield after it, its age
//     offer a|b|c b          what could be taken, and what was
//     buy AddBloodBottle2 60
//     fought 28 912          seconds with foes, damage dealt to them
//     last Bat 2.5           who was the last foe, and for how long it was alone
//     fell Old               of several heroes, and
//     rose Old               was helped up
//     leave 5 3              the room, with this health and shield, each hero in turn
//     at Old 3.0,-1.5 8 Slime 2.0,0.0 40    every second, if wanted: places and health
//     error no such thing    a line of the log, once in a run
//     under 2001|2004             dark factors
//     score 6500                  of a mode that counts one
//     task 20004 83               what the first hero has done for each task, and
//     achieved 10003 2            for each achievement
//     found 2 26                  and brings home, by its number in MaterialConfig
//     end won                or lost, stuck, crashed
struct Diary {
    struct Entry {
        double seconds = 0;  // of the run, as the game counts them
        std::vector<std::string> words;
        const std::string& What() const { return words[0]; }
    };
    std::string hero, player, cards;  // several heroes have commas between them
    std::string again;                // the options that play it once more
    int seed = 0;
    double processorSeconds = 0;
    std::vector<Entry> entries;

    const Entry* Last(std::string_view what) const {
        for (size_t i = entries.size(); i-- > 0;) {
            if (entries[i].What() == what) return &entries[i];
        }
        return nullptr;
    }
    std::string End() const {
        const Entry* end = Last("end");
        return end ? end->words[1] : "crashed";
    }
    bool IsWon() const { return End() == "won"; }
    bool IsBroken() const { return End() == "stuck" || End() == "crashed"; }  // the game's fault
};

}  // namespace vobrk
