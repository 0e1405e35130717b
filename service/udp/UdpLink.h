#pragma once
#include <array>
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "service/udp/ThreadData.h"
#include "service/udp/UdpEnd.h"

namespace vobrk {

// Joins a client to a service elsewhere. A thread of its own receives and keeps the connection alive
// while the game loads.
//     QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<UdpLink>());
//     QuillonNetwork::QuillonServerSettings = ServerSettings{"127.0.0.1", 5055};
class UdpLink : public Link {
public:
    UdpLink();
    ~UdpLink() override;

    void Open(const std::string& address) override;  // "host:port"
    void Close() override;
    State GetState() const override { return state; }
    int RoundTripTime() const override;
    int Ping() const override;
    std::vector<uint8_t> MakeKey() override;
    std::string TakeKey(const std::vector<uint8_t>& serversKey) override;
    void Send(const std::vector<uint8_t>& packet, How how) override;
    void Flush() override;
    void SendInThread(const std::vector<uint8_t>& packet, uint8_t channel, int threadId) override;
    std::optional<std::vector<uint8_t>> Receive() override;

private:
    void Run();
    void Connect(std::unique_lock<std::mutex>& lock);
    void Renew();
    void Take(const ENetEvent& event);

    mutable std::mutex mutex;  // for ENet and the fields below
    std::condition_variable wake;
    ENetHost* host;
    ENetPeer* peer = nullptr;
    std::string wanted;  // the address to connect to next
    UdpEnd end;
    std::deque<std::vector<uint8_t>> arrived;
    std::atomic<State> state = State::Closed;
    bool isStopping = false;

    std::mutex routeMutex;  // for what sending threads need: they never wait for the main thread
    ENetAddress address{};
    uint32_t connection = 0;
    ThreadData<std::array<uint32_t, channelCount>> sequences;

    std::thread thread;
};

}  // namespace vobrk
