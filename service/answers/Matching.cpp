#include "game/config/MatchType.h"
#include "game/config/Modes.h"
#include "game/protocol/messages/RoomMessages.h"
#include "service/HostedRoom.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

int MostPlayers(const HostedRoom& room) { return InfoOf(room.GameType()).isForTwo ? 2 : HostedRoom::seats; }

// Follows from the room itself, whatever its master sends.
int TypeOf(const HostedRoom& room) {
    return MatchType(room.GameType(), room.Difficulty(), room.GameConfig());
}

// Nobody may be left behind, or come back to a room that the others have left.
bool CanMove(const HostedRoom& from, const HostedRoom& to) {
    return from.CountPresent() == from.CountPlaces() &&
           from.CountPlaces() + to.CountPlaces() <= MostPlayers(to);
}

// The master of a room that looks for others asks again and again, until it is full.
void OnMatch(Service& service, Session& session, const C2S_Match& request) {
    HostedRoom* room = session.room;
    const int64_t now = service.Now();
    if (request.isCancel || !room || !room->IsMaster(session) || !room->IsMatching(now)) return;
    if (room->CountPresent() >= MostPlayers(*room)) return Tell(session, S2C_MatchCancel());

    HostedRoom* other = service.FindRoomIf([&](const HostedRoom& one) {
        return &one != room && one.IsMatching(now) && TypeOf(one) == TypeOf(*room) &&
               one.version == room->version && (CanMove(*room, one) || CanMove(one, *room));
    });
    if (!other) return;
    const bool isLarger = room->CountPlaces() > other->CountPlaces();
    const bool comesHere = CanMove(*other, *room) && (isLarger || !CanMove(*room, *other));
    comesHere ? other->SendPlayersTo(*room, now) : room->SendPlayersTo(*other, now);
}

const MessageHandler match(&OnMatch);

}  // namespace

}  // namespace vobrk
