#pragma once
#include "game/online/Link.h"
#include "game/online/NetworkingPeer.h"
#include "game/online/Packet.h"
#include "game/online/Ticks.h"

namespace vobrk {

// The client's peer over any link: takes the steps from a connection to the lobby and tells the
// game what arrives.
//     QuillonNetwork::networkingPeer = std::make_unique<LinkedPeer>(std::make_unique<UdpLink>());
class LinkedPeer : public NetworkingPeer {
public:
    explicit LinkedPeer(std::unique_ptr<Link> link = nullptr) : link(std::move(link)) {}

    bool Connect(const std::string& serverAddress, const std::string& version) override;
    bool Reconnect() override;
    bool ReconnectAndRejoin() override;
    void Disconnect() override;
    bool IsEncryptionAvailable() const override { return isEncrypted; }
    int RoundTripTime() const override { return link ? link->Ping() : 0; }

    bool OpCustom(uint8_t operationCode, const Hashtable& parameters, bool sendReliable, uint8_t channelId,
                  bool encrypt) override;
    void OpCustomInThread(uint8_t operationCode, const Hashtable& parameters, uint8_t channelId,
                          int threadId) override;
    void SendOutgoingCommands() override;
    void DispatchIncomingCommands() override;

private:
    void NoticeSilence(bool hasHeard);
    void NoticeLostLink();
    void Take(const Packet& packet);
    void AskForTicks();

    // LinkedPeerAnswers.cpp: what arrives
    bool IsAwaited(uint8_t operationCode) const;
    void TakeResponse(const Packet& response);
    void OnAuthenticated(const Hashtable& answer);
    void OnEnteredRoom(const Hashtable& room);
    void OnFriends(const Hashtable& friends);
    void OnMatch(const Packet& match);

    void TakeEvent(uint8_t code, const Hashtable& event);
    void OnPlayerEntered(int number, const Hashtable& properties);
    void OnPlayerLeft(int number, bool mayComeBack);
    void OnMaster(int number);

    std::unique_ptr<Link> link;
    std::string address;  // of the last connection
    bool isEncrypted = false;
    bool isRejoining = false;  // the connection leads into the last room, not to the lobby
    double silence = 0;        // seconds that the client has waited for an answer
    double lookedAt = 0;       // on the Clock
    TickReceiver ticks;        // a lost connection leaves a gap in them like any other
};

}  // namespace vobrk
