#include "service/udp/UdpLink.h"

#include <enet/time.h>

#include <algorithm>
#include <charconv>
#include <utility>

#include "engine/base/Log.h"

namespace vobrk {

namespace {

constexpr int pollMilliseconds = 20;

ENetHost* MakeHost() {
    UdpEnd::StartENet();
    ENetHost* host = enet_host_create(nullptr, 1, Link::channelCount, 0, 0);
    if (!host) throw std::runtime_error("no socket for the service");
    return host;
}

// May ask a name server, so it can take a while.
std::optional<ENetAddress> Resolve(const std::string& text) {
    ENetAddress address{};
    size_t colon = text.rfind(':');
    if (colon == text.npos) return {};
    std::from_chars(text.data() + colon + 1, text.data() + text.size(), address.port);
    if (address.port == 0 || enet_address_set_host(&address, text.substr(0, colon).c_str()) != 0) return {};
    return address;
}

}  // namespace

UdpLink::UdpLink()
    : host(MakeHost()),
      sequences([](int) { return std::array<uint32_t, channelCount>(); }),
      thread([this] { Run(); }) {}

UdpLink::~UdpLink() {
    Close();
    {
        std::lock_guard guard(mutex);
        isStopping = true;
    }
    wake.notify_all();
    thread.join();
    enet_host_destroy(host);
}

void UdpLink::Open(const std::string& address) {
    Close();
    std::lock_guard guard(mutex);
    arrived.clear();
    wanted = address;
    state = State::Opening;
    wake.notify_all();
}

void UdpLink::Close() {
    std::lock_guard guard(mutex);
    state = State::Closed;
    if (!peer) return;
    enet_host_flush(host);
    enet_peer_disconnect_now(std::exchange(peer, nullptr), 0);
}

void UdpLink::Run() {
    std::unique_lock lock(mutex);
    while (!isStopping) {
        wake.wait(lock, [this] { return isStopping || peer || state == State::Opening; });
        if (!peer && state == State::Opening) Connect(lock);
        if (peer) UdpEnd::RepeatSoon(*peer);
        ENetEvent event;
        while (peer && enet_host_service(host, &event, 0) > 0) Take(event);
        lock.unlock();
        enet_uint32 until = ENET_SOCKET_WAIT_RECEIVE;
        const enet_uint32 before = enet_time_get();
        enet_socket_wait(host->socket, &until, pollMilliseconds);
        const int passed = static_cast<int>(enet_time_get() - before);  // below 0 when the clock was set back
        lock.lock();
        // The device slept, and the service has closed the connection meanwhile.
        if (peer && passed > UdpEnd::patience) {
            enet_peer_reset(std::exchange(peer, nullptr));
            state = State::Closed;
        }
    }
}

void UdpLink::Connect(std::unique_lock<std::mutex>& lock) {
    std::string target = wanted;
    lock.unlock();
    auto found = Resolve(target);
    lock.lock();
    if (state != State::Opening || wanted != target) return;  // the game has changed its mind meanwhile
    if (found) Contained("a socket", [&] { Renew(); });
    peer = found ? enet_host_connect(host, &*found, channelCount, 0) : nullptr;
    if (!peer) {
        Log::Warning("no way to {0}", target);
        state = State::Closed;
        return;
    }
    UdpEnd::SetPatience(*peer);
}

// Each connection has a port of its own. Until the service gives up the last one, it goes on sending there,
// and ENet could take those packets for the new connection's.
void UdpLink::Renew() {
    ENetHost* last = MakeHost();
    {
        std::lock_guard guard(routeMutex);
        std::swap(host, last);
    }
    enet_host_destroy(last);
}

void UdpLink::Take(const ENetEvent& event) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        std::lock_guard guard(routeMutex);
        address = peer->address;
        connection = peer->connectID;
        state = State::Open;
    } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        peer = nullptr;
        state = State::Closed;
    } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        Contained("a packet from the service", [&] {
            arrived.push_back(end.Read(UdpEnd::Content(*event.packet), UdpEnd::IsEncrypted(*event.packet)));
        });
        enet_packet_destroy(event.packet);
    }
}

int UdpLink::RoundTripTime() const {
    std::lock_guard guard(mutex);
    return peer ? static_cast<int>(peer->roundTripTime) : 0;
}

// If nothing has come for a while, ENet asks whether the service is still there. Until the answer arrives,
// the ping grows.
int UdpLink::Ping() const {
    std::lock_guard guard(mutex);
    if (!peer || state != State::Open) return 0;
    const bool hasHeard = peer->lastReceiveTime != 0;  // since it is open
    const enet_uint32 silence = hasHeard ? ENET_TIME_DIFFERENCE(enet_time_get(), peer->lastReceiveTime) : 0;
    const enet_uint32 overdue = silence - std::min(silence, peer->pingInterval);
    return static_cast<int>(std::max(peer->roundTripTime, overdue));
}

std::vector<uint8_t> UdpLink::MakeKey() {
    std::lock_guard guard(mutex);
    return end.MakeKey();
}

std::string UdpLink::TakeKey(const std::vector<uint8_t>& serversKey) {
    try {
        std::lock_guard guard(mutex);
        return end.TakeKey(serversKey);
    } catch (...) {
        Close();  // it isn't our service, so there is nothing to say
        throw;
    }
}

void UdpLink::Send(const std::vector<uint8_t>& packet, How how) {
    std::lock_guard guard(mutex);
    if (peer) end.Send(peer, packet, how);
}

void UdpLink::Flush() {
    std::lock_guard guard(mutex);
    enet_host_flush(host);
}

void UdpLink::SendInThread(const std::vector<uint8_t>& packet, uint8_t channel, int threadId) {
    // A packet that is too long for one datagram is sent reliably, with the main thread's next packets.
    if (packet.size() > ThreadDatagram::mostBytes) return Send(packet, {true, channel});
    uint32_t sequence = ++sequences.Get(threadId)[channel];
    std::lock_guard guard(routeMutex);
    if (state != State::Open) return;
    const ThreadDatagram datagram{connection, static_cast<uint8_t>(threadId), channel, sequence, packet};
    std::vector<uint8_t> bytes = datagram.Encode();
    ENetBuffer buffer{bytes.data(), bytes.size()};
    enet_socket_send(host->socket, &address, &buffer, 1);
}

std::optional<std::vector<uint8_t>> UdpLink::Receive() {
    std::lock_guard guard(mutex);
    if (arrived.empty()) return {};
    auto packet = std::move(arrived.front());
    arrived.pop_front();
    return packet;
}

}  // namespace vobrk
