#pragma once
#include <cstdint>

namespace vobrk {

// What the client and the room service call things on the wire.

struct OperationCode {
    static constexpr uint8_t Leave = 254;
    static constexpr uint8_t RaiseEvent = 253;
    static constexpr uint8_t SetProperties = 252;
    static constexpr uint8_t ExchangeKeysForEncryption = 250;
    static constexpr uint8_t Authenticate = 230;
    static constexpr uint8_t JoinLobby = 229;
    static constexpr uint8_t CreateGame = 227;
    static constexpr uint8_t JoinGame = 226;
    static constexpr uint8_t JoinRandomGame = 225;
    static constexpr uint8_t InviteUser = 224;
    static constexpr uint8_t FindFriends = 222;
    static constexpr uint8_t GetGameList = 217;
    static constexpr uint8_t GameProtocol = 180;  // a message to the game server, its bytes under Data
};

// Some numbers mean different things in different operations.
struct ParameterCode {
    static constexpr uint8_t RoomName = 255;
    static constexpr uint8_t ActorNr = 254;
    static constexpr uint8_t TargetActorNr = 253;
    static constexpr uint8_t ActorList = 252;
    static constexpr uint8_t Properties = 251;
    static constexpr uint8_t Broadcast = 250;
    static constexpr uint8_t PlayerProperties = 249;
    static constexpr uint8_t GameProperties = 248;
    static constexpr uint8_t Cache = 247;
    static constexpr uint8_t ReceiverGroup = 246;
    static constexpr uint8_t Data = 245;
    static constexpr uint8_t Code = 244;
    static constexpr uint8_t CleanupCacheOnLeave = 241;
    static constexpr uint8_t Group = 240;
    static constexpr uint8_t PublishUserId = 239;
    static constexpr uint8_t Add = 238;  // expected users
    static constexpr uint8_t EmptyRoomTTL = 236;
    static constexpr uint8_t PlayerTTL = 235;
    static constexpr uint8_t EventForward = 234;
    static constexpr uint8_t IsInactive = 233;
    static constexpr uint8_t ExpectedValues = 231;
    static constexpr uint8_t Address = 230;
    static constexpr uint8_t UserId = 225;
    static constexpr uint8_t ApplicationId = 224;
    static constexpr uint8_t Secret = 221;
    static constexpr uint8_t AppVersion = 220;
    static constexpr uint8_t ClientAuthenticationType = 217;
    static constexpr uint8_t ClientAuthenticationParams = 216;
    static constexpr uint8_t JoinMode = 215;
    static constexpr uint8_t ClientAuthenticationData = 214;
    static constexpr uint8_t LobbyName = 213;
    static constexpr uint8_t LobbyType = 212;
    static constexpr uint8_t MasterClientId = 203;
    static constexpr uint8_t NickName = 202;
    static constexpr uint8_t FindFriendsRequestList = 1;
    static constexpr uint8_t FindFriendsResponseOnlineList = 1;
    static constexpr uint8_t FindFriendsResponseRoomIdList = 2;
};

// This game's own additions.
struct CustomParameterCode {
    static constexpr uint8_t GameId = 255;  // of a match request
    static constexpr uint8_t Avatar = 255;  // of the friend list
    static constexpr uint8_t AvatarFrame = 254;
    static constexpr uint8_t GameConfig = 245;
    static constexpr uint8_t GameType = 244;
    static constexpr uint8_t MatchType = 243;
    static constexpr uint8_t IsCancel = 242;
    static constexpr uint8_t UserList = 234;
    static constexpr uint8_t UserNames = 235;  // of the friend list
    static constexpr uint8_t InviterName = 233;
    static constexpr uint8_t RoomName = 232;
    static constexpr uint8_t Inviter = 231;
    static constexpr uint8_t IsMatch = 230;
    static constexpr uint8_t IsCreated = 229;  // of an entered room: it wasn't there before
};

struct EventCode {
    static constexpr uint8_t Join = 255;
    static constexpr uint8_t Leave = 254;
    static constexpr uint8_t PropertiesChanged = 253;
    static constexpr uint8_t ErrorInfo = 251;

    // Those below 200 are the game's: messages, and the lockstep's from 193 on.
    static constexpr uint8_t FirstOfClient = 200;
    static constexpr uint8_t ReceiveServerData = 180;
    static constexpr uint8_t ReceiveRoomData = 191;
    static constexpr uint8_t SendNetSystemProtocol = 192;
    static constexpr uint8_t SendAllPlayerSyncedData = 193;
    static constexpr uint8_t SendStateCode = 194;
    static constexpr uint8_t SendUnSyncCode = 195;
    static constexpr uint8_t SyncedGameStartCode = 196;
    static constexpr uint8_t SimulationCode = 197;
    static constexpr uint8_t CheckSumCode = 198;
    static constexpr uint8_t SendCode = 199;  // inputs
};

struct GamePropertyKey {
    static constexpr uint8_t MaxPlayers = 255;
    static constexpr uint8_t IsVisible = 254;
    static constexpr uint8_t IsOpen = 253;
    static constexpr uint8_t PlayerCount = 252;
    static constexpr uint8_t Removed = 251;
    static constexpr uint8_t PropsListedInLobby = 250;
    static constexpr uint8_t CleanupCacheOnLeave = 249;
    static constexpr uint8_t MasterClientId = 248;
    static constexpr uint8_t ExpectedUsers = 247;
};

// A room's properties with names that are no part of its run's state (game/run/RoomFields.h), or that the
// link itself must know.
struct RoomKey {
    static constexpr auto GameType = "GameType", GameConfig = "GameConfig";
    static constexpr auto RoomCode = "RoomCode";
    static constexpr auto IsSend = "isSend", IsReadyAll = "isReadyAll";
    static constexpr auto StepDeltaTime = "stepDeltaTime", SyncWindow = "syncWindow";
    static constexpr auto CustomPlayerTtl = "CustomPlayerTtl";  // written as the run begins
};

struct ActorProperties {
    static constexpr uint8_t PlayerName = 255;
    static constexpr uint8_t IsInactive = 254;
    static constexpr uint8_t UserId = 253;
};

struct ErrorCode {
    static constexpr int Ok = 0;
    static constexpr int OperationNotAllowedInCurrentState = -3;
    static constexpr int InvalidOperation = -2;
    static constexpr int InternalServerError = -1;
    static constexpr int InvalidAuthentication = 32767;
    static constexpr int GameIdAlreadyExists = 32766;
    static constexpr int GameFull = 32765;
    static constexpr int GameClosed = 32764;
    static constexpr int AlreadyMatched = 32763;
    static constexpr int ServerFull = 32762;
    static constexpr int UserBlocked = 32761;
    static constexpr int NoRandomMatchFound = 32760;
    static constexpr int GameDoesNotExist = 32758;
    static constexpr int MaxCcuReached = 32757;
    static constexpr int InvalidRegion = 32756;
    static constexpr int CustomAuthenticationFailed = 32755;
    static constexpr int AuthenticationTicketExpired = 32753;
    static constexpr int PluginReportedError = 32752;
    static constexpr int PluginMismatch = 32751;
    static constexpr int JoinFailedPeerAlreadyJoined = 32750;
    static constexpr int JoinFailedFoundInactiveJoiner = 32749;
    static constexpr int JoinFailedWithRejoinerNotFound = 32748;
    static constexpr int JoinFailedFoundExcludedUserId = 32747;
    static constexpr int JoinFailedFoundActiveJoiner = 32746;
    static constexpr int HttpLimitReached = 32745;
    static constexpr int ExternalHttpCallFailed = 32744;
    static constexpr int SlotError = 32742;
    static constexpr int InvalidEncryptionParameters = 32741;
};

enum class JoinMode : uint8_t { Default = 0, CreateIfNotExists = 1, RejoinOnly = 3 };

enum class DisconnectCause {
    SecurityExceptionOnConnect = 1022,
    ExceptionOnConnect = 1023,
    Exception = 1026,
    InternalReceiveException = 1039,
    DisconnectByClientTimeout = 1040,
    DisconnectByServerTimeout = 1041,
    DisconnectByServerUserLimit = 1042,
    DisconnectByServerLogic = 1043,
    AuthenticationTicketExpired = 32753,
    InvalidRegion = 32756,
    MaxCcuReached = 32757,
    InvalidAuthentication = 32767,
};

enum class ClientState {
    Uninitialized,
    PeerCreated,
    Queued,
    Authenticated,
    JoinedLobby,
    DisconnectingFromMasterserver,
    ConnectingToGameserver,
    ConnectedToGameserver,
    Joining,
    Joined,
    Leaving,
    DisconnectingFromGameserver,
    ConnectingToMasterserver,
    QueuedComingFromGameserver,
    Disconnecting,
    Disconnected,
    ConnectedToMaster,
    ConnectingToNameServer,
    ConnectedToNameServer,
    DisconnectingFromNameServer,
    Authenticating,
};

}  // namespace vobrk
