#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/world/Component.h"
#include "game/lockstep/LockstepNotices.h"

namespace vobrk {

class PropertyHolder;

// Compares this client's world with the others', and reports the first difference in the run's record, with
// this client's world at the last two comparisons. Two clients' reports side by side show what differs. The
// game goes on.
class DesyncReport : public Component {
protected:
    void Awake() override;
    void OnDestroy() override;

private:
    void OnCheck(int32_t tick);
    void OnChecksumReceived(int32_t tick, SyncedInfo other, SyncedInfo own);
    void OnNOK(int32_t tick, SyncedInfo other, SyncedInfo own);
    void OnUpdateConnectSteate(PropertyHolder* holder);
    void OnTick();

    std::vector<std::string> checksum;  // in the order of writing
    std::deque<std::string> worlds;     // the last two that were compared
    int disActiveNum = 0;
};

}  // namespace vobrk
