#pragma once
#include <cstdint>
#include <optional>

#include "engine/base/Object.h"
#include "game/lockstep/Neighbours.h"
#include "game/protocol/messages/SystemMessages.h"

namespace vobrk {

// The game server's clock, from its answers to a question about the time. Each online scene makes one.
class ServerTimeManager : public Object, public IServerClock {
public:
    ServerTimeManager();

    void CheckServerTime() override;
    bool isCheckServerTimeOnce() const override { return answeredAt.has_value(); }
    int64_t curServerTime() const override;

private:
    void OnTimeCheckBack(const S2C_TimeCheck& reply);

    int64_t serverTime = 0;             // when the last answer came that counted
    std::optional<int64_t> answeredAt;  // by this device's clock
    int64_t mistake = 0;                // by which the clock is still late
    int64_t shortestWay = 0;            // there and back
    int answers = 0;
};

}  // namespace vobrk
