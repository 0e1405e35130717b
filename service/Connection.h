#pragma once
#include <cstdint>
#include <vector>

#include "game/online/Link.h"
#include "game/online/Packet.h"

namespace vobrk {

// The service's end of a client's link, as each front end makes it.
class Connection {
public:
    virtual ~Connection() = default;
    virtual void Send(const Packet& packet, Link::How how = {}) = 0;
    // Takes the client's half of the key and answers with its own.
    virtual std::vector<uint8_t> ExchangeKeys(const std::vector<uint8_t>& clientsKey) = 0;
    virtual uint32_t Address() const { return 0; }  // of the client's machine; 0: this one
    virtual void Close() = 0;                       // once everything sent has arrived
    // For how many milliseconds the client's device has given no sign of life.
    virtual int SilentFor() const { return 0; }
};

}  // namespace vobrk
