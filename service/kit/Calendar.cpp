#include "service/kit/Calendar.h"

#include <algorithm>

#include "service/kit/AccountSettings.h"
#include "service/kit/Periods.h"

namespace vobrk::Calendar {

int DayOf(Service& service, const std::string& uid) {
    const int64_t created = service.accounts.Find(uid).value().created * 1000;
    return static_cast<int>(Periods::Of(Periods::Daily, service.Now()) -
                            Periods::Of(Periods::Daily, created)) +
           1;
}

std::vector<Event> Now(Service& service, const std::string& uid) {
    constexpr int64_t secondsOfDay = 86400;
    constexpr int weeks = 4;
    const int64_t now = service.Now(), endOfDay = Periods::EndOf(Periods::Daily, now) / 1000;
    const int64_t week = Periods::Of(Periods::Weekly, now);
    const int64_t daysLeft = (Periods::EndOf(Periods::Weekly, now) / 1000 - endOfDay) / secondsOfDay;
    const int dayForAll = static_cast<int>(week % weeks * 7 + 7 - daysLeft),
              dayOfAccount = DayOf(service, uid);
    std::vector<Event> events;
    for (const AccountSettings::Event& event : AccountSettings::Get().events) {
        const int today = event.isForAll ? dayForAll : dayOfAccount;
        if (today < event.first || today > event.last) continue;
        const int day = today - event.first + 1;
        events.push_back({event.page, event.name, day, endOfDay - day * secondsOfDay,
                          endOfDay + (event.last - today) * secondsOfDay,
                          event.isForAll ? static_cast<int>(week / weeks) : 0});
    }
    return events;
}

std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page) {
    const std::vector<Event> events = Now(service, uid);
    auto event = std::ranges::find(events, page, &Event::page);
    return event == events.end() ? std::nullopt : std::optional(*event);
}

}  // namespace vobrk::Calendar
