#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/online/Hashtable.h"

namespace vobrk {

// One thing that the client and the service say to each other.
struct Packet {
    enum class Kind : uint8_t { Request, Response, Event };

    Kind kind = Kind::Request;
    uint8_t code = 0;  // an OperationCode, of events an EventCode
    Hashtable parameters;
    int16_t returnCode = 0;  // of responses: an ErrorCode, and what to tell people about it
    std::string message{};

    std::vector<uint8_t> Encode() const;
    // Throws for anything that is not a packet, before it has taken more memory than the bytes did.
    static Packet Decode(std::vector<uint8_t> bytes);
};

}  // namespace vobrk
