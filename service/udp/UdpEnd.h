#pragma once
#include <enet/enet.h>

#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/platform/KeyExchange.h"
#include "engine/platform/SigningKey.h"
#include "game/online/Link.h"

namespace vobrk {

// What client and service both do at their ends of a connection. Our ENet packets begin with a byte that
// tells whether the rest is encrypted.
class UdpEnd {
public:
    static void StartENet();  // before ENet is used; may be called again

    static constexpr int patience = 10'000;  // ms without an answer
    // To be called when somebody is connected, and before each turn of ENet.
    static void SetPatience(ENetPeer& peer);
    static void RepeatSoon(ENetPeer& peer);

    // MakeKey returns the client's half and begins a new exchange. AnswerKey returns the service's half,
    // signed with its lasting key. With TakeKey the client checks that (Link::TakeKey).
    std::vector<uint8_t> MakeKey();
    std::vector<uint8_t> AnswerKey(const std::vector<uint8_t>& clientsKey, const SigningKey& lasting);
    std::string TakeKey(const std::vector<uint8_t>& servicesKey);

    void Send(ENetPeer* peer, const std::vector<uint8_t>& packet, Link::How how) const;
    static bool IsEncrypted(const ENetPacket& packet) { return packet.dataLength > 0 && packet.data[0] != 0; }
    static std::vector<uint8_t> Content(const ENetPacket& packet);
    // Throws if the content can't be decrypted.
    std::vector<uint8_t> Read(std::vector<uint8_t> content, bool isEncrypted) const;

private:
    std::unique_ptr<KeyExchange> keys;
    std::string secret;  // empty until the keys are known
};

// A packet that a thread sends past ENet through the same socket. Each thread counts its own.
struct ThreadDatagram {
    static constexpr size_t mostBytes = 1200;  // so that no network has to split it

    uint32_t connection = 0;  // the number that ENet gave to the connection: no one else knows it
    uint8_t thread = 0, channel = 0;
    uint32_t sequence = 0;
    std::vector<uint8_t> packet{};

    std::vector<uint8_t> Encode() const;
    static std::optional<ThreadDatagram> Decode(std::span<const uint8_t> bytes);  // none: it is ENet's own
};

}  // namespace vobrk
