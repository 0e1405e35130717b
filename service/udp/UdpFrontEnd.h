#pragma once
#include <map>
#include <memory>

#include "service/Service.h"
#include "service/udp/UdpEnd.h"

namespace vobrk {

// Brings clients of other processes to a service, over UDP.
//     UdpFrontEnd clients(service, "127.0.0.1", 5055);
//     while (true) clients.Update(10);
class UdpFrontEnd {
public:
    // Port 0: any that is free. Throws when it can't be had.
    UdpFrontEnd(Service& service, const std::string& host, int port);
    ~UdpFrontEnd();
    UdpFrontEnd(const UdpFrontEnd&) = delete;

    int Port() const { return host->address.port; }
    void Update(int waitMilliseconds);  // all that has arrived; waits as long for the first

private:
    struct Client;

    void Take(const ENetEvent& event);
    void Take(Client& client, const ThreadDatagram& datagram);
    static int Intercept(ENetHost* host, ENetEvent* event);

    Service& service;
    ENetHost* host;
    std::map<ENetPeer*, std::unique_ptr<Client>> clients;
    static thread_local UdpFrontEnd* updating;  // ENet can't tell its callback whose it is
};

}  // namespace vobrk
