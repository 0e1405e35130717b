#pragma once
#include <cstdint>

#include "engine/base/Object.h"
#include "game/protocol/messages/SystemMessages.h"

namespace vobrk {

// The game server's clock, from its answers to a question about the time. For whoever makes one.
class ServerTimeManager : public Object {
public:
    ServerTimeManager();

    void CheckServerTime();
    bool isCheckServerTimeOnce = false;  // an answer has come
    int64_t curServerTime() const;       // milliseconds; 0 until then

private:
    void OnTimeCheckBack(const S2C_TimeCheck& reply);

    int64_t serverTime = 0;  // when the last answer came
    int64_t answeredAt = 0;  // by this device's clock
};

}  // namespace vobrk
