#pragma once
#include "engine/world/Component.h"
#include "game/lockstep/ICommunicator.h"

namespace vobrk {

// If this is on the manager's object, the lockstep is a local one: once a frame, everything that the engine
// has sent comes back to it. Inputs don't go this way; the engine gets them directly.
class MySimulationServerCommunicator : public Component, public ICommunicator {
public:
    void OpRaiseEvent(uint8_t eventCode, const Bytes& message, bool reliable,
                      const std::vector<int32_t>& toPlayers) override;
    void OpRaiseEventInThread(uint8_t eventCode, const Bytes& message,
                              const std::vector<int32_t>& toPlayers) override;
    void AddEventListener(OnEvent onEventReceived) override { onEvent = std::move(onEventReceived); }
    void Close() override { onEvent = nullptr; }

private:
    void Update() override;

    OnEvent onEvent;
    std::vector<std::pair<uint8_t, Bytes>> sent;
};

}  // namespace vobrk
