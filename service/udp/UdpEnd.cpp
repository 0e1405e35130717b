#include "service/udp/UdpEnd.h"

#include <enet/time.h>

#include <algorithm>
#include <stdexcept>
#include <string_view>

#include "engine/base/Protocol16.h"
#include "engine/platform/Cipher.h"
#include "service/Ticket.h"

namespace vobrk {

namespace {

// ENet never begins like this: the second bit says that the rest is compressed, which we never do.
constexpr int32_t mark = 0x56'4B'54'44;
constexpr int headSize = 14;

std::string_view AsText(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

// The text that the service signs. It contains the client's key, so nobody can use the signature to answer
// another client.
std::vector<uint8_t> Signed(const std::vector<uint8_t>& clientsKey, const std::vector<uint8_t>& servicesKey) {
    constexpr std::string_view purpose = "the keys of a connection";
    std::vector<uint8_t> text(purpose.begin(), purpose.end());
    text.insert(text.end(), clientsKey.begin(), clientsKey.end());
    text.insert(text.end(), servicesKey.begin(), servicesKey.end());
    return text;
}

}  // namespace

void UdpEnd::StartENet() {
    static const int result = enet_initialize();
    if (result != 0) throw std::runtime_error("no network");
}

// After `patience` without an answer the connection counts as lost.
void UdpEnd::SetPatience(ENetPeer& peer) { enet_peer_timeout(&peer, 0, 0, patience); }

// ENet waits twice as long each time it repeats a lost packet, and soon for many seconds. Meanwhile all
// players of a room wait for the next scene.
void UdpEnd::RepeatSoon(ENetPeer& peer) {
    constexpr enet_uint32 shortest = 50;
    const enet_uint32 longest = std::max(shortest, peer.roundTripTime + 4 * peer.roundTripTimeVariance);
    ENetList& sent = peer.sentReliableCommands;
    for (auto* node = enet_list_begin(&sent); node != enet_list_end(&sent); node = enet_list_next(node)) {
        auto& command = *reinterpret_cast<ENetOutgoingCommand*>(node);
        command.roundTripTimeout = std::min(command.roundTripTimeout, longest);
        const enet_uint32 next = command.sentTime + command.roundTripTimeout;
        if (ENET_TIME_LESS(next, peer.nextTimeout)) peer.nextTimeout = next;
    }
}

std::vector<uint8_t> UdpEnd::MakeKey() {
    secret.clear();
    keys = std::make_unique<KeyExchange>();
    return keys->PublicKey();
}

std::vector<uint8_t> UdpEnd::AnswerKey(const std::vector<uint8_t>& clientsKey, const SigningKey& lasting) {
    if (keys) throw std::runtime_error("a connection makes its keys once");
    std::vector<uint8_t> answer = MakeKey();
    secret = keys->Secret(clientsKey);
    std::vector<uint8_t> signature = lasting.Sign(Signed(clientsKey, answer));
    answer.insert(answer.end(), lasting.PublicHalf().begin(), lasting.PublicHalf().end());
    answer.insert(answer.end(), signature.begin(), signature.end());
    return answer;
}

std::string UdpEnd::TakeKey(const std::vector<uint8_t>& servicesKey) {
    size_t size = keys->PublicKey().size();
    std::vector<uint8_t> half(servicesKey.begin(), servicesKey.begin() + std::min(size, servicesKey.size()));
    std::span<const uint8_t> lasting = std::span(servicesKey).subspan(half.size());
    std::string name;
    if (!lasting.empty()) {
        if (lasting.size() != SigningKey::publicSize + SigningKey::signatureSize ||
            !SigningKey::HasSigned(lasting.first(SigningKey::publicSize), Signed(keys->PublicKey(), half),
                                   lasting.subspan(SigningKey::publicSize))) {
            throw std::runtime_error("somebody else answers in the service's name");
        }
        name = Digits(lasting.first(SigningKey::publicSize));
    }
    secret = keys->Secret(half);
    return name;
}

void UdpEnd::Send(ENetPeer* peer, const std::vector<uint8_t>& packet, Link::How how) const {
    if (how.encrypt && secret.empty())
        throw std::logic_error("nothing is encrypted before the keys are known");
    std::string bytes(1, how.encrypt);
    bytes += how.encrypt ? EncryptWithKey(AsText(packet), secret) : AsText(packet);
    ENetPacket* sent = enet_packet_create(
        bytes.data(), bytes.size(), how.reliable ? ENET_PACKET_FLAG_RELIABLE : ENET_PACKET_FLAG_UNSEQUENCED);
    if (enet_peer_send(peer, how.channel, sent) != 0) enet_packet_destroy(sent);
}

std::vector<uint8_t> UdpEnd::Content(const ENetPacket& packet) {
    return {packet.data + std::min<size_t>(1, packet.dataLength), packet.data + packet.dataLength};
}

std::vector<uint8_t> UdpEnd::Read(std::vector<uint8_t> content, bool isEncrypted) const {
    if (!isEncrypted) return content;
    if (secret.empty()) throw std::runtime_error("an encrypted packet before the keys are known");
    std::string text = DecryptWithKey(AsText(content), secret);
    return {text.begin(), text.end()};
}

std::vector<uint8_t> ThreadDatagram::Encode() const {
    StreamBuffer out;
    Protocol16::SerializeInteger(out, mark);
    Protocol16::SerializeInteger(out, static_cast<int32_t>(connection));
    out.WriteByte(thread);
    out.WriteByte(channel);
    Protocol16::SerializeInteger(out, static_cast<int32_t>(sequence));
    out.Write(packet);
    return out.ToArray();
}

std::optional<ThreadDatagram> ThreadDatagram::Decode(std::span<const uint8_t> bytes) {
    if (bytes.size() < headSize) return {};
    StreamBuffer in({bytes.begin(), bytes.end()});
    if (Protocol16::DeserializeInteger(in) != mark) return {};
    ThreadDatagram datagram;
    datagram.connection = static_cast<uint32_t>(Protocol16::DeserializeInteger(in));
    datagram.thread = Protocol16::DeserializeByte(in);
    datagram.channel = Protocol16::DeserializeByte(in);
    datagram.sequence = static_cast<uint32_t>(Protocol16::DeserializeInteger(in));
    datagram.packet = in.ToArrayFromPos();
    return datagram;
}

}  // namespace vobrk
