#pragma once
#include <string>

#include "game/protocol/messages/BoxMessages.h"
#include "service/Goods.h"
#include "service/kit/Registered.h"

namespace vobrk {

// The small game of the week. What it keeps starts over each week.
struct GameOfWeek {
    int id;  // a key of WeeklyActivityConfig
    void (*tell)(Service&, const Session&);
    // What a player had won but not taken when the week ended. Empty for games that give everything at once.
    std::vector<Goods::Good> (*left)(Service&, const std::string& uid, int id, int64_t time) = nullptr;
};
// A game registers itself, with the function that tells its state to a player who opens it:
//     static const WeeklyGame mine({1, &TellMine});
using WeeklyGame = Registered<class WeeklyGames, GameOfWeek>;

int GameOfThisWeek(Service& service, const std::string& uid);     // -1: none
void NeedGame(Service& service, const std::string& uid, int id);  // refuses while another one runs

// Tells what was won and what it cost. The client shows that after its animation. To be sent before the
// game's new state.
void TellWon(const Session& session, const S2C_OpenBox& goods, int paidMaterial = 0, int paid = 0);

}  // namespace vobrk
