#pragma once
#include "engine/base/Delegate.h"
#include "game/lockstep/ICommunicator.h"
#include "game/online/Hashtable.h"

namespace vobrk {

// Talks to the other clients through the service. The service keeps the messages for players who join late or
// come back.
class QuillonLockvaneCommunicator : public ICommunicator {
public:
    ~QuillonLockvaneCommunicator() override { Close(); }

    void OpRaiseEvent(uint8_t eventCode, const Bytes& message, bool reliable,
                      const std::vector<int32_t>& toPlayers) override;
    void OpRaiseEventInThread(uint8_t eventCode, const Bytes& message,
                              const std::vector<int32_t>& toPlayers) override;
    void AddEventListener(OnEvent onEventReceived) override;
    void Close() override;
    bool IsSendCodeFromServer() const override { return true; }

protected:
    virtual bool IsCached() const { return true; }

private:
    void OnEventCall(uint8_t eventCode, const Value& content, int senderId);

    OnEvent onEvent;
};

// For somebody who only watches a replay: the others get no inputs from them, and no message that they are
// ready.
class DeepStateDebugLockvaneCommunicator : public QuillonLockvaneCommunicator {
public:
    void OpRaiseEvent(uint8_t eventCode, const Bytes& message, bool reliable,
                      const std::vector<int32_t>& toPlayers) override;
    void OpRaiseEventInThread(uint8_t, const Bytes&, const std::vector<int32_t>&) override {}

protected:
    bool IsCached() const override { return false; }
};

}  // namespace vobrk
