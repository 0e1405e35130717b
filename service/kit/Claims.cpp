#include "service/kit/Claims.h"

#include <algorithm>

#include "game/protocol/ApiMessage.h"
#include "service/kit/Registered.h"

namespace vobrk::Claims {

namespace {

const KeptTable claims(
    "CREATE TABLE IF NOT EXISTS claims(uid TEXT, name TEXT, place INTEGER, period INTEGER,"
    " PRIMARY KEY(uid, name, place))");

std::vector<int> StatesAt(Service& service, const std::string& uid, const std::string& name, int reached,
                          int count, int64_t period) {
    std::vector<int> states(static_cast<size_t>(std::max(count, 0)), Short);
    std::fill_n(states.begin(), std::clamp(reached, 0, std::max(count, 0)), Ready);
    for (auto& row : service.database.Run(
             "SELECT place FROM claims WHERE uid = ? AND name = ? AND period = ?", {uid, name, period})) {
        if (row.Number(0) < std::ssize(states)) states[static_cast<size_t>(row.Number(0))] = Taken;
    }
    return states;
}

void Note(Service& service, const std::string& uid, const std::string& name, int place, int64_t period) {
    service.database.Run("INSERT OR REPLACE INTO claims VALUES(?, ?, ?, ?)", {uid, name, place, period});
}

}  // namespace

std::vector<int> States(Service& service, const std::string& uid, const std::string& name, int reached,
                        int count, Periods::Period period) {
    return StatesAt(service, uid, name, reached, count, Periods::Of(period, service.Now()));
}

std::vector<int> AreTaken(Service& service, const std::string& uid, const std::string& name, int count) {
    std::vector<int> states = States(service, uid, name, 0, count);
    for (int& state : states) state = state == Taken;
    return states;
}

std::vector<int> Left(Service& service, const std::string& uid, const std::string& name, int reached,
                      Periods::Period period, int64_t time) {
    std::vector<int> places;
    const std::vector<int> states = StatesAt(service, uid, name, reached, reached, Periods::Of(period, time));
    for (int place = 0; place < std::ssize(states); place++)
        if (states[static_cast<size_t>(place)] == Ready) places.push_back(place);
    return places;
}

std::vector<int> TakeLeft(Service& service, const std::string& uid, const std::string& name, int reached,
                          Periods::Period period, int64_t time) {
    const std::vector<int> places = Left(service, uid, name, reached, period, time);
    for (int place : places) Note(service, uid, name, place, Periods::Of(period, time));
    return places;
}

void Take(Service& service, const std::string& uid, const std::string& name, int place, int reached,
          Periods::Period period) {
    if (place < 0 || place >= reached) throw Refused{ApiMessage::NotReached};
    const int64_t now = Periods::Of(period, service.Now());
    auto isTaken = service.database.Run(
        "SELECT place FROM claims WHERE uid = ? AND name = ? AND place = ? AND period = ?",
        {uid, name, place, now});
    if (!isTaken.empty()) throw Refused{ApiMessage::Taken};
    Note(service, uid, name, place, now);
}

std::vector<int> TakeAll(Service& service, const std::string& uid, const std::string& name, int reached,
                         Periods::Period period) {
    const std::vector<int> places = TakeLeft(service, uid, name, reached, period, service.Now());
    if (places.empty()) throw Refused{reached > 0 ? ApiMessage::Taken : ApiMessage::NotReached};
    return places;
}

}  // namespace vobrk::Claims
