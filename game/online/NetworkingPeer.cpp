#include "game/online/NetworkingPeer.h"

#include "game/online/ClientCodes.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

Hashtable EventParameters(uint8_t eventCode, const Value& content, const RaiseEventOptions& options) {
    Hashtable parameters{{ParameterCode::Code, eventCode}};
    if (!content.IsNull()) parameters[ParameterCode::Data] = content;
    if (options.CachingOption != EventCaching::DoNotCache) {
        parameters[ParameterCode::Cache] = static_cast<uint8_t>(options.CachingOption);
    }
    if (options.Receivers != ReceiverGroup::Others) {
        parameters[ParameterCode::ReceiverGroup] = static_cast<uint8_t>(options.Receivers);
    }
    if (options.InterestGroup != 0) parameters[ParameterCode::Group] = options.InterestGroup;
    if (!options.TargetActors.empty()) parameters[ParameterCode::ActorList] = options.TargetActors;
    if (options.ForwardToWebhook) parameters[ParameterCode::EventForward] = true;
    return parameters;
}

Hashtable PropertiesOf(const RoomOptions& options) {
    Hashtable properties = options.CustomRoomProperties;
    properties[GamePropertyKey::IsOpen] = options.isOpenField;
    properties[GamePropertyKey::IsVisible] = options.isVisibleField;
    properties[GamePropertyKey::MaxPlayers] = options.MaxPlayers;
    properties[GamePropertyKey::PropsListedInLobby] = options.CustomRoomPropertiesForLobby;
    return properties;
}

}  // namespace

bool NetworkingPeer::CallAuthenticate() {
    Hashtable parameters{{ParameterCode::AppVersion, gameVersion},
                         {ParameterCode::ClientAuthenticationType, static_cast<uint8_t>(AuthValues.authType)},
                         {ParameterCode::ClientAuthenticationParams, AuthValues.AuthGetParameters},
                         {ParameterCode::UserId, AuthValues.UserId}};
    std::string ticket = AuthValues.TicketFor(serverKey);
    if (!ticket.empty()) parameters[ParameterCode::Secret] = ticket;
    return OpCustom(OperationCode::Authenticate, parameters, true, 0, true);
}

bool NetworkingPeer::OpJoinLobby() { return OpCustom(OperationCode::JoinLobby, {}, true); }

bool NetworkingPeer::OpJoinRoom(const EnterRoomParams& enter, bool isMatch) {
    enterRoomParamsCache = enter;
    const RoomOptions& options = enter.RoomOptions;
    Hashtable parameters{{ParameterCode::RoomName, enter.RoomName}};
    if (enter.RejoinOnly) {
        parameters[ParameterCode::JoinMode] = static_cast<uint8_t>(JoinMode::RejoinOnly);
    } else {
        parameters[ParameterCode::JoinMode] =
            static_cast<uint8_t>(enter.CreateIfNotExists ? JoinMode::CreateIfNotExists : JoinMode::Default);
        parameters[ParameterCode::PlayerProperties] = enter.PlayerProperties;
        parameters[ParameterCode::GameProperties] = PropertiesOf(options);
        parameters[ParameterCode::PlayerTTL] = options.PlayerTtl;
        parameters[ParameterCode::EmptyRoomTTL] = options.EmptyRoomTtl;
        parameters[ParameterCode::CleanupCacheOnLeave] = options.cleanupCacheOnLeaveField;
        parameters[ParameterCode::PublishUserId] = options.publishUserIdField;
        parameters[ParameterCode::LobbyName] = enter.Lobby.Name;
        parameters[ParameterCode::LobbyType] = static_cast<uint8_t>(enter.Lobby.Type);
        if (!enter.ExpectedUsers.empty()) parameters[ParameterCode::Add] = enter.ExpectedUsers;
        parameters[CustomParameterCode::GameType] = options.CustomRoomProperties[RoomKey::GameType];
        parameters[CustomParameterCode::GameConfig] = options.CustomRoomProperties[RoomKey::GameConfig];
    }
    if (isMatch) parameters[CustomParameterCode::IsMatch] = true;
    if (!OpCustom(OperationCode::JoinGame, parameters, true)) return false;
    State = ClientState::Joining;
    return true;
}

bool NetworkingPeer::OpLeaveRoom(bool becomeInactive, bool isMatch) {
    Hashtable parameters;
    if (becomeInactive) parameters[ParameterCode::IsInactive] = true;
    if (isMatch) parameters[CustomParameterCode::IsMatch] = true;
    if (!OpCustom(OperationCode::Leave, parameters, true)) return false;
    ForgetRoom();
    State = ClientState::Leaving;
    return true;
}

void NetworkingPeer::ForgetRoom() {
    currentRoom.reset();
    mActors.clear();
    mMasterClientId = 0;
}

bool NetworkingPeer::OpJoinRandomRoomCustom(int matchType, bool isCancel) {
    std::vector<std::string> users;
    for (auto& [id, actor] : mActors) users.push_back(actor->UserId);
    return OpCustom(OperationCode::JoinRandomGame,
                    {{CustomParameterCode::GameId, currentRoom->Name},
                     {CustomParameterCode::UserList, users},
                     {CustomParameterCode::IsCancel, isCancel},
                     {CustomParameterCode::MatchType, matchType}},
                    true);
}

bool NetworkingPeer::OpInviteUser(const std::string& userId) {
    return OpCustom(OperationCode::InviteUser,
                    {{ParameterCode::UserId, userId},
                     {CustomParameterCode::Inviter, LocalPlayer->UserId},
                     {CustomParameterCode::RoomName, currentRoom->Name}},
                    true);
}

bool NetworkingPeer::OpFindFriends(const std::vector<std::string>& userIds) {
    if (isFetchingFriendList) return false;
    Hashtable parameters{{ParameterCode::UserId, LocalPlayer->UserId}};
    if (!userIds.empty()) parameters[ParameterCode::FindFriendsRequestList] = userIds;
    if (currentRoom) parameters[ParameterCode::RoomName] = currentRoom->Name;
    return isFetchingFriendList = OpCustom(OperationCode::FindFriends, parameters, true);
}

bool NetworkingPeer::OpSetPropertiesOfRoom(const Hashtable& properties, const Hashtable& expectedValues) {
    Hashtable parameters{{ParameterCode::Properties, properties}, {ParameterCode::Broadcast, true}};
    if (expectedValues.size() > 0) parameters[ParameterCode::ExpectedValues] = expectedValues;
    if (!OpCustom(OperationCode::SetProperties, parameters, true)) return false;
    // A change that depends on expected values holds only once the server has announced it.
    if (expectedValues.size() == 0) TakeRoomProperties(properties);
    return true;
}

bool NetworkingPeer::OpSetPropertiesOfLocalPlayer(const Hashtable& properties) {
    return OpCustom(OperationCode::SetProperties,
                    {{ParameterCode::Properties, properties},
                     {ParameterCode::ActorNr, LocalPlayer->ID()},
                     {ParameterCode::Broadcast, true}},
                    true);
}

bool NetworkingPeer::OpRaiseEvent(uint8_t eventCode, const Value& content, bool sendReliable,
                                  const RaiseEventOptions& options) {
    return OpCustom(OperationCode::RaiseEvent, EventParameters(eventCode, content, options), sendReliable,
                    options.SequenceChannel, options.Encrypt);
}

void NetworkingPeer::OpRaiseEventInThread(uint8_t eventCode, const Value& content,
                                          const RaiseEventOptions& options, int threadId) {
    OpCustomInThread(OperationCode::RaiseEvent, EventParameters(eventCode, content, options),
                     options.SequenceChannel, threadId);
}

bool NetworkingPeer::OpRemoveCompleteCache() {
    RaiseEventOptions options;
    options.CachingOption = EventCaching::RemoveFromRoomCache;
    options.Receivers = ReceiverGroup::MasterClient;
    return OpRaiseEvent(0, {}, true, options);
}

void NetworkingPeer::TakeRoomProperties(const Hashtable& changed) {
    currentRoom->TakeProperties(changed);
    if (auto* code = changed.Find<std::string>(RoomKey::RoomCode)) QuillonNetwork::RoomID = *code;
    QuillonNetwork::DeliverRoomProperties(changed);
}

}  // namespace vobrk
