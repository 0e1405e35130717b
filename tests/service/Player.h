#pragma once
#include <algorithm>
#include <map>

#include "game/online/AuthenticationValues.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/run/loadouts/Loadout.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/ServiceLink.h"

namespace vobrk {

// A client without a game: says what a test wants it to and keeps what it hears.
class Player {
public:
    explicit Player(Service& service) : service(service), link(service) { link.Open(""); }

    Service& service;
    ServiceLink link;
    std::string uid, ticket;
    std::vector<Packet> heard;

    void Ask(uint8_t operationCode, const Hashtable& parameters = {}) {
        link.Send(Packet{Packet::Kind::Request, operationCode, parameters}.Encode(), {.encrypt = true});
        while (service.emailLogins.IsWorking()) service.Update();
        while (auto bytes = link.Receive()) heard.push_back(Packet::Decode(*bytes));
    }
    void Join(const std::string& room, JoinMode how = JoinMode::Default) {
        Ask(OperationCode::JoinGame,
            {{ParameterCode::RoomName, room}, {ParameterCode::JoinMode, static_cast<uint8_t>(how)}});
    }
    // Writes into the room what the account brings into a run, as the game does.
    void Bring(const std::string& hero = "BloodMage", int gameType = 0) {
        const int actor = service.FindSession(uid)->actor;
        const RoomProperties own = LoadoutOf(Snapshot(service, uid), hero, gameType, actor);
        Ask(OperationCode::SetProperties, {{ParameterCode::Properties, own.table}});
    }
    void Tell(const BaseProtocol& message) {
        Ask(OperationCode::GameProtocol,
            {{ParameterCode::Data, NetSystemManager::GetProtocolBytes(message)}});
    }

    // The last response to an operation, or event, since it was asked for before.
    std::optional<Packet> Hear(uint8_t code) {
        while (auto bytes = link.Receive()) heard.push_back(Packet::Decode(*bytes));
        std::optional<Packet> last;
        for (const Packet& packet : heard) {
            if (packet.code == code) last = packet;
        }
        std::erase_if(heard, [&](const Packet& packet) { return packet.code == code; });
        return last;
    }
    // The last message of this class, an empty one when there was none.
    template <class Message>
    Message Told() {
        while (auto bytes = link.Receive()) heard.push_back(Packet::Decode(*bytes));
        Message last;
        std::erase_if(heard, [&](const Packet& packet) {
            auto* bytes = packet.parameters.Find<std::vector<uint8_t>>(ParameterCode::Data);
            if (packet.code != EventCode::ReceiveServerData || !bytes) return false;
            auto message = NetSystemManager::GetProtocol(*bytes);
            auto* wanted = dynamic_cast<Message*>(message.get());
            if (wanted) last = *wanted;
            return wanted != nullptr;
        });
        return last;
    }

    // Answers the return code of S2C_Login.
    int Login(std::map<std::string, std::string> values) {
        values.try_emplace("token", ServiceSettings().accessToken);
        values.try_emplace("did", "device");
        AuthenticationValues login;
        for (auto& [key, value] : values) login.SetKeyValueToDic(key, value);
        login.RefreshAuthParameter();
        Hashtable parameters{{ParameterCode::ClientAuthenticationParams, login.AuthGetParameters}};
        if (!ticket.empty()) parameters[ParameterCode::Secret] = ticket;
        Ask(OperationCode::Authenticate, parameters);
        Packet answer = Hear(OperationCode::Authenticate).value();
        uid = answer.parameters.Get(ParameterCode::UserId, uid);
        ticket = answer.parameters.Get(ParameterCode::Secret, ticket);
        return Told<S2C_Login>().rtCode;
    }
    // A new account with this name.
    void Begin(const std::string& name) {
        Login({{"loginType", "0"}, {"did", name}});
        C2S_SubmitName request;
        request.nickname = name;
        Tell(request);
        Hear(EventCode::ReceiveServerData);  // what a login tells is no test's matter
    }
};

}  // namespace vobrk
