#include "tests/service/Player.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/lockstep/LockstepNotices.h"
#include "game/online/AuthenticationValues.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/run/loadouts/Loadout.h"
#include "service/AccountSnapshot.h"
#include "service/Content.h"
#include "service/HostedRoom.h"

namespace vobrk {

Player::Player(Service& service) : service(service), link(service) { link.Open(""); }

void Player::Ask(uint8_t operationCode, const Hashtable& parameters) {
    link.Send(Packet{Packet::Kind::Request, operationCode, parameters}.Encode(), {.encrypt = true});
    while (service.emailLogins.IsWorking()) service.Update();
    while (auto bytes = link.Receive()) heard.push_back(Packet::Decode(*bytes));
}

void Player::Join(const std::string& room, JoinMode how) {
    Ask(OperationCode::JoinGame,
        {{ParameterCode::RoomName, room}, {ParameterCode::JoinMode, static_cast<uint8_t>(how)}});
}

void Player::Bring(const std::string& hero, int gameType) {
    const int actor = service.FindSession(uid)->actor;
    const RoomProperties own = LoadoutOf(Snapshot(service, uid), hero, gameType, actor);
    Ask(OperationCode::SetProperties, {{ParameterCode::Properties, own.table}});
}

void Player::LeadTo(const std::string& scene, Hashtable more) {
    const std::string token = "SyncedDataSceneName";
    const Value before = service.FindSession(uid)->room->Properties()[token];
    static int count = 0;
    more["sceneName"] = scene;
    if (!more.Contains(token)) more[token] = Text("{0} {1}", scene, ++count);
    Ask(OperationCode::SetProperties,
        {{ParameterCode::Properties, more}, {ParameterCode::ExpectedValues, Hashtable{{token, before}}}});
}

void Player::HasScene() {
    const Session& session = *service.FindSession(uid);
    SyncedInfo ready;
    ready.playerId = static_cast<uint8_t>(session.actor);
    ready.sceneName = session.room->Properties().Get("SyncedDataSceneName", std::string());
    Ask(OperationCode::RaiseEvent,
        {{ParameterCode::Code, EventCode::SyncedGameStartCode}, {ParameterCode::Data, ready.Encode()}});
}

void Player::Tell(const BaseProtocol& message) {
    Ask(OperationCode::GameProtocol, {{ParameterCode::Data, NetSystemManager::GetProtocolBytes(message)}});
}

std::optional<Packet> Player::Hear(uint8_t code) {
    while (auto bytes = link.Receive()) heard.push_back(Packet::Decode(*bytes));
    std::optional<Packet> last;
    for (const Packet& packet : heard) {
        if (packet.code == code) last = packet;
    }
    std::erase_if(heard, [&](const Packet& packet) { return packet.code == code; });
    return last;
}

std::unique_ptr<BaseProtocol> Player::LastTold(int code) {
    while (auto bytes = link.Receive()) heard.push_back(Packet::Decode(*bytes));
    std::unique_ptr<BaseProtocol> last;
    std::erase_if(heard, [&](const Packet& packet) {
        auto* bytes = packet.parameters.Find<std::vector<uint8_t>>(ParameterCode::Data);
        if (packet.code != EventCode::ReceiveServerData || !bytes) return false;
        auto message = NetSystemManager::GetProtocol(*bytes);
        if (message->code() != code) return false;
        last = std::move(message);
        return true;
    });
    return last;
}

int Player::Login(std::map<std::string, std::string> values) {
    values.try_emplace("token", ServiceSettings().accessToken);
    values.try_emplace("did", "device");
    AuthenticationValues login;
    for (auto& [key, value] : values) login.SetKeyValueToDic(key, value);
    login.RefreshAuthParameter();
    Hashtable parameters{{ParameterCode::ClientAuthenticationParams, login.AuthGetParameters},
                         {ParameterCode::AppVersion, version}};
    if (!ticket.empty()) parameters[ParameterCode::Secret] = ticket;
    Ask(OperationCode::Authenticate, parameters);
    Packet answer = Hear(OperationCode::Authenticate).value();
    uid = answer.parameters.Get(ParameterCode::UserId, uid);
    ticket = answer.parameters.Get(ParameterCode::Secret, ticket);
    return Told<S2C_Login>().rtCode;
}

void Player::Begin(const std::string& name) {
    Login({{"loginType", "0"}, {"did", name}});
    C2S_SubmitName request;
    request.nickname = name;
    Tell(request);
    Hear(EventCode::ReceiveServerData);  // no test needs what a login tells
}

}  // namespace vobrk
