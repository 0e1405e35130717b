#pragma once
#include "game/protocol/messages/VitalityMessages.h"

namespace vobrk {

// Vitality, which entering a mode costs. Between the server's updates it is counted up here, where
// panels show it: in the lobby and in rooms.
class StrengthDataManager {
public:
    int curStrength = 0;
    int MaxStrength() const;
    int nextRefreshTime =
        0;  // seconds until the next point, as the server said; then one comes each interval

    void SetInfo(const VitalityData& data);
    void RefreshMaxValue(int monthCardDays);  // a month card raises the maximum until the game ends
    void Update(double deltaTime);

private:
    int IntervalTime() const;  // seconds

    bool hasMonthCard = false;
    double planTime = 0;  // towards the next whole second
    int tempintervalTime = 0;
};

}  // namespace vobrk
