#include "game/lockstep/MySimulationServerCommunicator.h"

#include <utility>

#include "engine/base/Kinds.h"
#include "engine/base/MainThread.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/ClientCodes.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<MySimulationServerCommunicator> registered;
}

void MySimulationServerCommunicator::OpRaiseEvent(uint8_t eventCode, const Bytes& message, bool,
                                                  const std::vector<int32_t>&) {
    sent.emplace_back(eventCode, message);
}

void MySimulationServerCommunicator::OpRaiseEventInThread(uint8_t eventCode, const Bytes& message,
                                                          const std::vector<int32_t>& toPlayers) {
    MainThread::Post([to = Ref(this), eventCode, message, toPlayers] {
        if (to) to->OpRaiseEvent(eventCode, message, true, toPlayers);
    });
}

void MySimulationServerCommunicator::Update() {
    for (auto& [eventCode, message] : std::exchange(sent, {})) {
        if (onEvent) onEvent(eventCode, message);
        // There is nobody else to wait for.
        if (eventCode == EventCode::SyncedGameStartCode) MyLockvaneManager::SetPlayTime(0);
    }
}

}  // namespace vobrk
