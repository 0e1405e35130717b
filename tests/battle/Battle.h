#pragma once
#include <functional>
#include <memory>
#include <string>

#include "game/lockstep/InputData.h"
#include "tests/battle/RawState.h"

namespace vobrk {

// The game's own heroes, foes and rooms, played without a window. What happens follows from the tick alone,
// so runs that differ anywhere have different hashes.
class Battle {
public:
    // Loads the room for so many heroes. The lockstep starts with the next frame.
    Battle(const std::string& room, int heroes);
    ~Battle();

    // Runs on by a tick as fast as it can, with a frame between ticks now and then, and into the next room.
    void NextTick();
    bool IsOver() const { return isOver; }
    int32_t ticks = 0;             // in all rooms
    std::function<void()> onTick;  // at the end of each, before its bodies move

    void PlayAutomatically();  // else they do what the inputs say
    // More foes every ten seconds for as long as it lasts, on both sides, and the dead heroes rise again.
    void Besiege(int foes);

    // All that WriteDown has seen so far: where everybody is, how they are, and what is pending. From onTick.
    RawState state;
    void WriteDown();

private:
    void EnterNextRoom();
    void Reinforce(int foes);

    bool isOver = false;
    int reinforced = 0;
};

}  // namespace vobrk
