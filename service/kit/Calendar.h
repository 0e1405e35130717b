#pragma once
#include <optional>

#include "service/Service.h"

// What runs now, by the calendar of content/settings/account.json: four weeks from a Monday on, again and
// again for all, and once for each account from its first day on.
namespace vobrk::Calendar {

struct Event {
    std::string page, name;
    int day;             // of the event, from 1
    int64_t begin, end;  // Unix time
    int round;           // how often the four weeks have begun: tells one season from the next
};

int DayOf(Service& service, const std::string& uid);  // of the account, from 1
std::vector<Event> Now(Service& service, const std::string& uid);
std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page);
// At another time, in Unix milliseconds.
std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page, int64_t time);

// Has the client change these of its settings for as long as the event lasts.
void ChangeSettings(S2C_Login& login, std::initializer_list<const char*> changes, const Event& event);

}  // namespace vobrk::Calendar
