#pragma once
#include <deque>
#include <mutex>

#include "game/online/Link.h"
#include "service/Service.h"
#include "service/Ticket.h"

namespace vobrk {

// Joins a client to a service in the same process; the service works whenever the client does.
// It ends before the service.
//     Service service;
//     QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<ServiceLink>(service));
//     QuillonNetwork::QuillonServerSettings = ServerSettings();
class ServiceLink : public Link, private Connection {
public:
    explicit ServiceLink(Service& service) : service(service) {}
    ~ServiceLink() override { Close(); }

    void Open(const std::string& address) override;
    void Close() override;
    State GetState() const override { return session ? State::Open : State::Closed; }
    int RoundTripTime() const override { return 0; }
    // Nobody can listen in here.
    std::vector<uint8_t> MakeKey() override { return {}; }
    std::string TakeKey(const std::vector<uint8_t>&) override { return Digits(service.Key().PublicHalf()); }
    void Send(const std::vector<uint8_t>& packet, How how) override;
    void Flush() override;
    void SendInThread(const std::vector<uint8_t>& packet, uint8_t channel, int threadId) override;
    std::optional<std::vector<uint8_t>> Receive() override;

private:
    void Send(const Packet& packet, How) override { arrived.push_back(packet.Encode()); }
    std::vector<uint8_t> ExchangeKeys(const std::vector<uint8_t>&) override { return {}; }

    Service& service;
    Session* session = nullptr;
    std::deque<std::vector<uint8_t>> arrived;
    std::mutex mutex;
    std::deque<std::vector<uint8_t>> fromThreads;
};

}  // namespace vobrk
