#include "game/lockstep/QuillonLockvaneCommunicator.h"

#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

RaiseEventOptions Options(bool cached, const std::vector<int32_t>& toPlayers) {
    RaiseEventOptions options;
    options.CachingOption = cached ? EventCaching::AddToRoomCacheGlobal : EventCaching::DoNotCache;
    options.TargetActors = toPlayers;
    return options;
}

constexpr int sendingThread = 0;  // messages of this thread are numbered separately

}  // namespace

void QuillonLockvaneCommunicator::OpRaiseEvent(uint8_t eventCode, const Bytes& message, bool reliable,
                                               const std::vector<int32_t>& toPlayers) {
    if (!QuillonNetwork::connected()) return;
    QuillonNetwork::networkingPeer->OpRaiseEvent(eventCode, message, reliable,
                                                 Options(IsCached(), toPlayers));
}

void QuillonLockvaneCommunicator::OpRaiseEventInThread(uint8_t eventCode, const Bytes& message,
                                                       const std::vector<int32_t>& toPlayers) {
    if (!QuillonNetwork::connected()) return;
    QuillonNetwork::networkingPeer->OpRaiseEventInThread(eventCode, message, Options(IsCached(), toPlayers),
                                                         sendingThread);
}

void QuillonLockvaneCommunicator::AddEventListener(OnEvent onEventReceived) {
    Close();
    onEvent = std::move(onEventReceived);
    QuillonNetwork::OnEventCall.Add(On(this, &QuillonLockvaneCommunicator::OnEventCall));
}

void QuillonLockvaneCommunicator::Close() {
    QuillonNetwork::OnEventCall.Remove(On(this, &QuillonLockvaneCommunicator::OnEventCall));
}

void QuillonLockvaneCommunicator::OnEventCall(uint8_t eventCode, const Value& content, int) {
    static const Bytes nothing;
    const Bytes* bytes = std::get_if<Bytes>(&content);
    onEvent(eventCode, bytes ? *bytes : nothing);
}

void DeepStateDebugLockvaneCommunicator::OpRaiseEvent(uint8_t eventCode, const Bytes& message, bool reliable,
                                                      const std::vector<int32_t>& toPlayers) {
    if (eventCode == EventCode::SyncedGameStartCode || eventCode == EventCode::SimulationCode ||
        eventCode == EventCode::SendCode) {
        return;
    }
    QuillonLockvaneCommunicator::OpRaiseEvent(eventCode, message, reliable, toPlayers);
}

}  // namespace vobrk
