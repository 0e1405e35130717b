#pragma once
#include <optional>

#include "service/Service.h"

// The events of the calendar in content/settings/account.json. Some are the same for all players: their
// calendar has four weeks, begins on a Monday and repeats. Others come once for each account, counted from
// its first day.
namespace vobrk::Calendar {

struct Event {
    std::string page, name;
    int day;             // of the event, from 1
    int64_t begin, end;  // Unix time
    int round;           // how often the four weeks have begun, which differs from season to season
};

int DayOf(Service& service, const std::string& uid);  // of the account, from 1
std::vector<Event> Now(Service& service, const std::string& uid);
std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page);
// The event at another time, in Unix milliseconds.
std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page, int64_t time);

// Has the client change these of its settings for as long as the event lasts.
void ChangeSettings(S2C_Login& login, std::initializer_list<const char*> changes, const Event& event);

}  // namespace vobrk::Calendar
