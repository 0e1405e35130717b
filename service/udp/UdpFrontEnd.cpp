#include "service/udp/UdpFrontEnd.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace vobrk {

namespace {

constexpr int mostClients = 64;

ENetHost* MakeHost(const std::string& name, int port) {
    UdpEnd::StartENet();
    ENetAddress address{};
    address.port = static_cast<enet_uint16>(port);
    ENetHost* host = enet_address_set_host(&address, name.c_str()) == 0
                         ? enet_host_create(&address, mostClients, Link::channelCount, 0, 0)
                         : nullptr;
    if (!host) throw std::runtime_error(Text("can't serve on {0}:{1}", name, port));
    enet_socket_get_address(host->socket, &host->address);
    return host;
}

}  // namespace

struct UdpFrontEnd::Client : Connection {
    Client(Service& service, ENetPeer* peer) : peer(peer), session(service.Open(*this)) {}

    void Send(const Packet& packet, Link::How how) override { end.Send(peer, packet.Encode(), how); }
    std::vector<uint8_t> ExchangeKeys(const std::vector<uint8_t>& clientsKey) override {
        auto ours = end.MakeKey();
        end.TakeKey(clientsKey);
        return ours;
    }
    void Close() override { enet_peer_disconnect_later(peer, 0); }

    ENetPeer* peer;
    UdpEnd end;
    Session& session;
    std::map<std::pair<uint8_t, uint8_t>, uint32_t> newest;  // what each thread has sent on each channel
};

thread_local UdpFrontEnd* UdpFrontEnd::updating = nullptr;

UdpFrontEnd::UdpFrontEnd(Service& service, const std::string& name, int port)
    : service(service), host(MakeHost(name, port)) {
    host->intercept = &Intercept;
}

UdpFrontEnd::~UdpFrontEnd() {
    for (auto& [peer, client] : clients) {
        service.Close(client->session);
        enet_peer_disconnect_now(peer, 0);
    }
    enet_host_destroy(host);
}

void UdpFrontEnd::Update(int waitMilliseconds) {
    updating = this;
    ENetEvent event;
    while (enet_host_service(host, &event, static_cast<enet_uint32>(waitMilliseconds)) > 0) {
        Take(event);
        waitMilliseconds = 0;
    }
    service.Update();
    enet_host_flush(host);
}

void UdpFrontEnd::Take(const ENetEvent& event) {
    if (event.type == ENET_EVENT_TYPE_CONNECT) {
        clients[event.peer] = std::make_unique<Client>(service, event.peer);
    } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        auto client = clients.extract(event.peer);
        if (client) service.Close(client.mapped()->session);
    } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        Client& client = *clients.at(event.peer);
        Link::How how{(event.packet->flags & ENET_PACKET_FLAG_RELIABLE) != 0, event.channelID,
                      UdpEnd::IsEncrypted(*event.packet)};
        Contained("a client's packet",
                  [&] { service.Take(client.session, Packet::Decode(client.end.Read(*event.packet)), how); });
        enet_packet_destroy(event.packet);
    }
}

int UdpFrontEnd::Intercept(ENetHost* host, ENetEvent*) {
    auto datagram = ThreadDatagram::Decode({host->receivedData, host->receivedDataLength});
    if (!datagram) return 0;
    auto sender = std::ranges::find_if(updating->clients, [&](auto& client) {
        const ENetAddress& address = client.first->address;
        return address.host == host->receivedAddress.host && address.port == host->receivedAddress.port &&
               client.first->connectID == datagram->connection;
    });
    if (sender != updating->clients.end()) updating->Take(*sender->second, *datagram);
    return 1;
}

void UdpFrontEnd::Take(Client& client, const ThreadDatagram& datagram) {
    uint32_t& newest = client.newest[{datagram.thread, datagram.channel}];
    if (static_cast<int32_t>(datagram.sequence - newest) <= 0) return;  // overtaken by a newer one
    newest = datagram.sequence;
    Contained("a client's packet", [&] {
        service.Take(client.session, Packet::Decode(datagram.packet), {false, datagram.channel});
    });
}

}  // namespace vobrk
