#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <string>

#include "game/lockstep/SyncedData.h"

namespace vobrk {

// Leads the lockstep of one scene of a room: it begins once everybody who is there has the scene, and gives
// each tick what every player did last. Times are in milliseconds.
class Ticker {
public:
    explicit Ticker(std::string scene = {}, int tickLength = 20);

    // Whoever was there before the beginning keeps a seat, since the clients have counted them.
    void SetHere(int player, bool isHere);
    void TakeReady(int player, const Bytes& message);
    void TakeInput(int player, const Bytes& message);

    bool Begin(int64_t now);                 // true once, when nobody has to be waited for any more
    std::optional<Bytes> Next(int64_t now);  // the records of the next tick, when its time has come
    const std::string& Scene() const { return scene; }

private:
    struct Seat {
        bool isHere = false, isReady = false;
        InputData input;  // since the last tick; empty: goes on as before
    };

    std::string scene;
    int tickLength;
    std::map<int, Seat> seats;         // by the player's number
    std::optional<int64_t> startTime;  // none: not yet
    int32_t tick = 0;                  // the next one
};

}  // namespace vobrk
