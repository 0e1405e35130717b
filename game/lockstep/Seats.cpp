#include "game/lockstep/Seats.h"

#include "game/lockstep/Neighbours.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

using Connection = ILockstepRoom::Connection;
constexpr size_t MaxPlayers = 4;

// Takes the seat at this position, counted from 0. A player who was thrown out gets none.
void Take(std::vector<Seat>& seats, int id, const std::string& name, size_t position, bool isLocal) {
    Connection connection =
        neighbours->room ? neighbours->room->GetPlayerConnection(id) : Connection::Playing;
    if (connection == Connection::KickedOut) return;
    Seat& seat = seats.emplace_back();
    seat.player.id = static_cast<uint8_t>(id);
    seat.player.name = name;
    seat.player.trueIndex = static_cast<uint8_t>(position + 1);
    seat.player.roomIndex = static_cast<int32_t>(position);
    seat.player.playerType = connection == Connection::Computer;
    seat.isLocal = isLocal;
}

}  // namespace

std::vector<Seat> SeatsAlone() {
    Seat seat;
    seat.player.id = 1;
    seat.player.trueIndex = 1;
    seat.isLocal = true;
    if (QuillonNetwork::networkingPeer) {
        seat.player.id = static_cast<uint8_t>(QuillonNetwork::player().ID());
        seat.player.name = QuillonNetwork::playerName();
    }
    return {seat};
}

std::vector<Seat> SeatsOfRoom() {
    std::vector<Seat> seats;
    std::vector<QuillonPlayer*> people = QuillonNetwork::playerList();
    for (size_t i = 0; i < people.size() && seats.size() < MaxPlayers; i++) {
        Take(seats, people[i]->ID(), people[i]->NickName(), i, people[i]->IsLocal);
    }
    size_t position = people.size();
    for (int id = 50; id <= 52 && seats.size() < MaxPlayers && neighbours->room; id++) {
        std::string name = neighbours->room->GetPlayerName(id);
        if (name.empty()) break;
        Take(seats, id, name, position++, false);
    }
    return seats;
}

std::vector<Seat> SeatsOfReplay() {
    std::vector<Seat> seats;
    if (!neighbours->room) return seats;
    size_t position = 0;
    for (auto& [id, name] : neighbours->room->RecordedPlayers()) {
        if (seats.size() == MaxPlayers) break;
        bool isLocal = static_cast<int>(seats.size()) == neighbours->room->RecordLocalPlayerSelect();
        Take(seats, id, name, position++, isLocal);
    }
    return seats;
}

}  // namespace vobrk
