#pragma once
#include <string>

#include "game/protocol/BaseProtocol.h"

namespace vobrk {

// Keeps the messages that settle a run or take its costs until the server has confirmed them. They are in
// memory and, after every change, in a file, so that nothing is lost if the game ends at any moment.
class ResendCountManager {
public:
    static constexpr const char* FileName = "Count.data";

    static void Init();

    // Keeps a message that was just sent, or couldn't be. Costs in materials are not kept. Returns false if
    // it can't be written to the disk. The player is told, since it is lost if the game ends before the
    // server has confirmed it.
    static bool Save(const std::string& uid, const BaseProtocol& protocol);

    // Whether everything that waits for its confirmation is on the disk. If something isn't, this tries again
    // to write it.
    static bool IsWritten();

    // Whether a use of vitality still waits for its confirmation.
    static bool IsKept(const std::string& uid, const std::string& vitalityId);
    static bool IsResultKept(const std::string& uid, const std::string& roomId);  // the same for a result

    // After a login: sends everything again that is kept for this account. Returns false if there is nothing.
    static bool ResendCount(const std::string& uid);
};

}  // namespace vobrk
