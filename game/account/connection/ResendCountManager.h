#pragma once
#include <string>

#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// Keeps what settles a run or costs the player something in one, until the server has confirmed it: in
// memory and, after every change, in a file, so that nothing is lost when the game ends at any moment.
class ResendCountManager {
public:
    static constexpr const char* FileName = "Count.data";

    static void Init();

    // A message that was just sent, or couldn't be. Materials are not kept. False when the disk doesn't take it,
    // which the player is told: it is lost if the game ends before the server has confirmed it.
    static bool Save(const std::string& uid, const BaseProtocol& protocol);

    // Whether everything that waits for its confirmation is on the disk. What that didn't take is tried again.
    static bool IsWritten();

    // Whether a use of vitality still waits for its confirmation.
    static bool IsKept(const std::string& uid, const std::string& vitalityId);
    static bool IsResultKept(const std::string& uid, const std::string& roomId);  // the same of a run's

    // After a login: sends all that is kept for this account once more. False when there is nothing.
    static bool ResendCount(const std::string& uid);
};

}  // namespace vobrk
