#include "service/udp/UdpEnd.h"

#include <stdexcept>
#include <string_view>

#include "engine/base/Protocol16.h"
#include "engine/platform/Cipher.h"

namespace vobrk {

namespace {

// ENet never begins like this: the second bit says that the rest is compressed, which we never do.
constexpr int32_t mark = 0x56'4B'54'44;
constexpr int headSize = 14;

std::string_view Text(std::span<const uint8_t> bytes) {
    return {reinterpret_cast<const char*>(bytes.data()), bytes.size()};
}

}  // namespace

void UdpEnd::StartENet() {
    static const int result = enet_initialize();
    if (result != 0) throw std::runtime_error("no network");
}

std::vector<uint8_t> UdpEnd::MakeKey() {
    secret.clear();
    keys = std::make_unique<KeyExchange>();
    return keys->PublicKey();
}

void UdpEnd::TakeKey(const std::vector<uint8_t>& othersKey) { secret = keys->Secret(othersKey); }

void UdpEnd::Send(ENetPeer* peer, const std::vector<uint8_t>& packet, Link::How how) const {
    if (how.encrypt && secret.empty())
        throw std::logic_error("nothing is encrypted before the keys are known");
    std::string bytes(1, how.encrypt);
    bytes += how.encrypt ? Encrypt(Text(packet), secret) : Text(packet);
    ENetPacket* sent = enet_packet_create(bytes.data(), bytes.size(),
                                          how.reliable ? static_cast<int>(ENET_PACKET_FLAG_RELIABLE) : 0);
    if (enet_peer_send(peer, how.channel, sent) != 0) enet_packet_destroy(sent);
}

std::vector<uint8_t> UdpEnd::Read(const ENetPacket& packet) const {
    std::span<const uint8_t> bytes(packet.data, packet.dataLength);
    if (bytes.empty()) throw std::runtime_error("an empty packet");
    if (!IsEncrypted(packet)) return {bytes.begin() + 1, bytes.end()};
    if (secret.empty()) throw std::runtime_error("an encrypted packet before the keys are known");
    std::string text = Decrypt(Text(bytes.subspan(1)), secret);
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
