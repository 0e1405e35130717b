#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "game/online/Hashtable.h"

namespace vobrk {

// The room that the client is in.
class Room {
public:
    std::string Name;
    Hashtable CustomProperties;
    uint8_t MaxPlayers = 0;

    bool IsOpen() const { return openField; }
    bool IsVisible() const { return visibleField; }
    void SetIsOpen(bool isOpen);
    void SetIsVisible(bool isVisible);
    void TakeProperties(const Hashtable& changed);  // as the server tells them

private:
    bool openField = true;
    bool visibleField = true;
};

struct RoomOptions {
    bool isVisibleField = true;
    bool isOpenField = true;
    uint8_t MaxPlayers = 0;
    int PlayerTtl = 0;     // milliseconds that a lost player may take to come back
    int EmptyRoomTtl = 0;  // milliseconds that the room outlives its last player
    bool cleanupCacheOnLeaveField = true;
    Hashtable CustomRoomProperties;  // always with "GameType" and "GameConfig"
    std::vector<std::string> CustomRoomPropertiesForLobby;
    std::vector<std::string> Plugins;
    bool suppressRoomEventsField = false;
    bool publishUserIdField = false;
    bool deleteNullPropertiesField = false;
};

struct TypedLobby {
    enum class LobbyType : uint8_t { Default = 0, SqlLobby = 2, AsyncRandomLobby = 3 };
    std::string Name;
    LobbyType Type = LobbyType::Default;
};

struct EnterRoomParams {
    std::string RoomName;
    vobrk::RoomOptions RoomOptions;
    TypedLobby Lobby;
    Hashtable PlayerProperties;
    bool OnGameServer = false;
    bool CreateIfNotExists = false;
    bool RejoinOnly = false;
    std::vector<std::string> ExpectedUsers;
};

enum class EventCaching : uint8_t {
    DoNotCache = 0,
    MergeCache = 1,
    ReplaceCache = 2,
    RemoveCache = 3,
    AddToRoomCache = 4,
    AddToRoomCacheGlobal = 5,
    RemoveFromRoomCache = 6,
    RemoveFromRoomCacheForActorsLeft = 7,
    SliceIncreaseIndex = 10,
    SliceSetIndex = 11,
    SlicePurgeIndex = 12,
    SlicePurgeUpToIndex = 13,
};

enum class ReceiverGroup : uint8_t { Others = 0, All = 1, MasterClient = 2 };

struct RaiseEventOptions {
    EventCaching CachingOption = EventCaching::DoNotCache;
    uint8_t InterestGroup = 0;
    std::vector<int> TargetActors;  // none: the receivers decide
    ReceiverGroup Receivers = ReceiverGroup::Others;
    uint8_t SequenceChannel = 0;
    bool ForwardToWebhook = false;
    bool Encrypt = false;

    static const RaiseEventOptions Default;
};

inline const RaiseEventOptions RaiseEventOptions::Default;

struct FriendInfo {
    std::string UserId;
    std::string Name;
    int State = 0;
    std::string Room;
    std::string Playerhead;
    std::string PlayerheadFrame;

    bool IsInRoom() const { return State == 2 || State == 3; }
};

struct InviteInfo {
    std::string inviterUesrId;
    std::string inviterName;
    std::string roomName;
    int totalGameType = 0;
    std::string gameConfig;
};

}  // namespace vobrk
