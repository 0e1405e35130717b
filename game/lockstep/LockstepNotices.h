#pragma once
#include <optional>

#include "game/lockstep/Wire.h"

namespace vobrk {

// The one byte of a SimulationCode event.
enum class SimulationEvent : uint8_t { Pause = 0, Run = 1, End = 3 };

// "I am ready"; with a checksum: "this was my world in that tick".
struct SyncedInfo {
    uint8_t playerId = 0;
    std::string sceneName;
    std::optional<std::string> checksum;
    int32_t tick = 0;  // only travels with a checksum

    // Only sent while a replay is examined because clients differed. Both sides must be in that mode.
    uint8_t quillonRoomId = 0;
    std::string device;

    Bytes Encode() const;
    static SyncedInfo Decode(std::span<const uint8_t> bytes);  // throws WireError
};

// "Our worlds have differed since that tick."
struct UnsyncedInfo {
    int32_t unsyncedTick = 0;

    Bytes Encode() const;
    static UnsyncedInfo Decode(std::span<const uint8_t> bytes);  // throws WireError
};

}  // namespace vobrk
