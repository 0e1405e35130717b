#pragma once
#include <unistd.h>

#include <stdexcept>

#include "engine/base/Clock.h"
#include "game/online/AuthenticationValues.h"
#include "game/protocol/NetSystemManager.h"
#include "service/Service.h"
#include "service/udp/UdpLink.h"

namespace vobrk {

template <class Happens>
void Until(Happens happens) {
    while (!happens()) usleep(200);
}

// A client without a game.
class Caller {
public:
    explicit Caller(int port) {
        link.Open(Text("127.0.0.1:{0}", port));
        Until([&] { return link.GetState() == Link::State::Open; });
        Send(OperationCode::ExchangeKeysForEncryption, {{ParameterCode::Data, link.MakeKey()}}, {});
        link.TakeKey(*Await(OperationCode::ExchangeKeysForEncryption)
                          .parameters.Find<std::vector<uint8_t>>(ParameterCode::Data));
        Send(OperationCode::Authenticate, GuestLogin(), {.encrypt = true});
        Await(OperationCode::Authenticate);
    }
    static Hashtable GuestLogin() {
        AuthenticationValues login;
        login.SetKeyValueToDic("token", ServiceSettings().accessToken);
        login.SetKeyValueToDic("loginType", "0");
        login.RefreshAuthParameter();
        return {{ParameterCode::ClientAuthenticationParams, login.AuthGetParameters}};
    }
    void Send(uint8_t code, const Hashtable& parameters, Link::How how = {}) {
        link.Send(Packet{Packet::Kind::Request, code, parameters}.Encode(), how);
        link.Flush();
    }
    void Tell(const BaseProtocol& message) {
        Send(OperationCode::GameProtocol,
             {{ParameterCode::Data, NetSystemManager::GetProtocolBytes(message)}});
    }
    Packet Await(uint8_t code) {
        Packet packet;
        Until([&] {
            while (auto bytes = link.Receive()) {
                packet = Packet::Decode(*bytes);
                if (packet.code == code) return true;
            }
            return false;
        });
        return packet;
    }
    int Join(const char* room) {
        Send(OperationCode::JoinGame,
             {{ParameterCode::RoomName, room}, {ParameterCode::JoinMode, uint8_t{1}}});
        return Await(OperationCode::JoinGame).returnCode;
    }

    UdpLink link;
};

}  // namespace vobrk
