#include "service/answers/CardBoard.h"

#include <algorithm>

#include "game/protocol/ApiMessage.h"
#include "service/MessageHandler.h"
#include "service/kit/Periods.h"

namespace vobrk {

using Periods::Ever;

CardBoard::CardBoard(Service& service, const std::string& uid, const std::string& name, int round,
                     CardLines lines)
    : service(service), uid(uid), name(name), round(round), lines(std::move(lines)) {
    if (LastRound(service, uid, name) != round) return;
    page = static_cast<int>(Periods::Number(service, uid, name + " page", Ever));
    cards = Periods::Number(service, uid, name + " turned", Ever);
}

int CardBoard::LastRound(Service& service, const std::string& uid, const std::string& name) {
    return static_cast<int>(Periods::Number(service, uid, name + " round", Ever));
}

void CardBoard::Save() const {
    Periods::SetNumber(service, uid, name + " round", Ever, round);
    Periods::SetNumber(service, uid, name + " page", Ever, page);
    Periods::SetNumber(service, uid, name + " turned", Ever, cards);
}

std::vector<int> CardBoard::Covered() const {
    std::vector<int> covered;
    for (int card = 0; card < lines.side * lines.side; card++) {
        if (!IsTurned(card)) covered.push_back(card);
    }
    return covered;
}

bool CardBoard::IsWon(const std::vector<int>& line) const {
    return std::ranges::all_of(line, [this](int card) { return IsTurned(card); });
}

std::vector<int> CardBoard::Turn(int card) {
    if (card < 0 || card >= lines.side * lines.side || IsTurned(card))
        throw Refused{ApiMessage::WrongRequest};
    cards |= int64_t{1} << card;
    Save();
    std::vector<int> won;
    for (int box = 0; box < std::ssize(lines); box++) {
        const std::vector<int>& line = lines[static_cast<size_t>(box)];
        if (std::ranges::count(line, card) > 0 && IsWon(line)) won.push_back(box);
    }
    return won;
}

void CardBoard::GoTo(int nextPage) {
    page = nextPage;
    cards = 0;
    Save();
}

std::vector<int> CardBoard::CardStates() const {
    std::vector<int> states;
    for (int card = 0; card < lines.side * lines.side; card++) states.push_back(IsTurned(card));
    return states;
}

std::vector<int> CardBoard::BoxStates() const {
    constexpr int taken = 2;
    std::vector<int> states;
    for (const auto& line : lines) states.push_back(IsWon(line) ? taken : 0);
    return states;
}

}  // namespace vobrk
