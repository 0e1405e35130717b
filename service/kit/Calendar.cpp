#include "service/kit/Calendar.h"

#include <algorithm>

#include "game/protocol/messages/LoginMessages.h"
#include "service/kit/AccountSettings.h"
#include "service/kit/Periods.h"

namespace vobrk::Calendar {

namespace {

int DayAt(Service& service, const std::string& uid, int64_t time) {
    const int64_t created = service.accounts.Find(uid).value().created * 1000;
    return static_cast<int>(Periods::Of(Periods::Daily, time) - Periods::Of(Periods::Daily, created)) + 1;
}

std::vector<Event> At(Service& service, const std::string& uid, int64_t time) {
    constexpr int64_t secondsOfDay = 86400;
    constexpr int weeks = 4;
    const AccountSettings& settings = AccountSettings::Get();
    const int64_t endOfDay = Periods::EndOf(Periods::Daily, time) / 1000;
    const int64_t daysLeft = (Periods::EndOf(Periods::Weekly, time) / 1000 - endOfDay) / secondsOfDay;
    const int64_t week = Periods::Of(Periods::Weekly, time);
    const int64_t weekOfRound =
        ((week - Periods::Of(Periods::Weekly, settings.begins)) % weeks + weeks) % weeks;
    const int dayForAll = static_cast<int>(weekOfRound * 7 + 7 - daysLeft),
              dayOfAccount = DayAt(service, uid, time);
    std::vector<Event> events;
    for (const AccountSettings::Event& event : settings.events) {
        const int today = event.isForAll ? dayForAll : dayOfAccount;
        if (today < event.first || today > event.last) continue;
        const int dayOfEvent = today - event.first + 1;
        events.push_back({event.page, event.name, dayOfEvent, endOfDay - dayOfEvent * secondsOfDay,
                          endOfDay + (event.last - today) * secondsOfDay,
                          event.isForAll ? static_cast<int>((week - weekOfRound) / weeks) : 0});
    }
    return events;
}

}  // namespace

int DayOf(Service& service, const std::string& uid) { return DayAt(service, uid, service.Now()); }

std::vector<Event> Now(Service& service, const std::string& uid) { return At(service, uid, service.Now()); }

std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page) {
    return Find(service, uid, page, service.Now());
}

std::optional<Event> Find(Service& service, const std::string& uid, const std::string& page, int64_t time) {
    const std::vector<Event> events = At(service, uid, time);
    auto event = std::ranges::find(events, page, &Event::page);
    return event == events.end() ? std::nullopt : std::optional(*event);
}

void ChangeSettings(S2C_Login& login, std::initializer_list<const char*> changes, const Event& event) {
    for (const char* change : changes) {
        RePlacedConfigData& data = login.rePlacedConfigArray.emplace_back();
        data.ID = change;
        data.replacedTime = event.end;
    }
}

}  // namespace vobrk::Calendar
