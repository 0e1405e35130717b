#pragma once
#include <memory>
#include <vector>

#include "game/protocol/ProtocolMap.h"

namespace vobrk {

struct Value;

// The game's talk with its server and with the other players of the room. Main thread only.
//     NetSystemManager::AddListener<S2C_Login>(On(this, &LoginManager::OnS2C_LoginCallBack));
class NetSystemManager {
public:
    // Once, when the game starts: from then on it hears the room client.
    static void Init();

    // To the server. A message that must be encrypted is dropped while the connection can't do that.
    static void SendMessage(const BaseProtocol& protocol, bool encrypt = false);
    static void SendRoomMessage(const BaseProtocol& protocol);  // to the other players of the room

    // What arrives. Also called with a message of our own, to be heard as if the server had sent it:
    // OnEvent(180, GetProtocolBytes(message), 0). What can't be read is dropped with a line in the log.
    static void OnEvent(uint8_t eventCode, const Value& content, int senderId);

    // The bytes of a message as it is sent, for storing it elsewhere, and the message from such bytes. An
    // unknown code and bytes that are cut throw.
    static std::vector<uint8_t> GetProtocolBytes(const BaseProtocol& protocol);
    static std::unique_ptr<BaseProtocol> GetProtocol(const std::vector<uint8_t>& bytes);

    // The debug text, with the meaning of the return code when there is one.
    static std::string ProtocolToString(const BaseProtocol& protocol);

    template <class T>
    static void AddListener(Delegate listener) {
        Protocols().AddListener<T>(std::move(listener));
    }
    template <class T>
    static void RemoveListener(const Delegate& listener) {
        Protocols().RemoveListener<T>(listener);
    }
    template <class T>
    static void ClearListener() {
        Protocols().RemoveAllListener<T>();
    }

    static int CountListeners();

    // (BaseProtocol) Every message from the master of the room. They reach no other listener.
    static Listeners& OnRoomCustomDataReceive();

    // (BaseProtocol, bool isSent) Everything that is said and heard, for developers who read along.
    static Listeners& OnMessage();

private:
    static ProtocolMap& Protocols();
};

}  // namespace vobrk
