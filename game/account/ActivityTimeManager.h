#pragma once
#include <cstdint>

namespace vobrk {

// The server's clock: its time at the login, continued by this device's clock. `CurrentUnixTime`, which
// countdowns use, stands still outside the town, where no panel shows any.
class ActivityTimeManager {
public:
    void SetCurLoginTime(int64_t loginTime);
    void Update();  // once a frame

    int64_t CurrentUnixTime() const { return curTime; }  // 0 before the first login
    int64_t Now() const;                                 // moves on everywhere
    int64_t ExchangeRemainingTime() const;               // seconds; negative once the exchange has ended

private:
    int64_t loginTime = 0;
    double loginAt = 0;  // by this device's clock
    int64_t curTime = 0;
};

}  // namespace vobrk
