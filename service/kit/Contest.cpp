#include "service/kit/Contest.h"

#include "engine/base/Text.h"
#include "service/MessageHandler.h"
#include "service/kit/Letters.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

using Contests = Registered<class AllContests, const Contest*>;

// Which of its periods are paid: all before this one.
const KeptTable paidContests("CREATE TABLE IF NOT EXISTS contests(name TEXT PRIMARY KEY, period INTEGER)");

const CommonClockHearer clock(&Contest::EndAll);

}  // namespace

Contest::Contest(Rule rule) : rule(std::move(rule)) { Contests::All().push_back(this); }

std::string Contest::Board(int64_t period) const { return Text("{0} {1}", rule.name, period); }

void Contest::Submit(Service& service, const Ranks::Entry& entry) const {
    Ranks::Submit(service, Board(Periods::Of(rule.period, service.Now())), entry);
}
std::vector<Ranks::Entry> Contest::First(Service& service, int count) const {
    return Ranks::First(service, Board(Periods::Of(rule.period, service.Now())), count);
}
std::optional<Ranks::Entry> Contest::Own(Service& service, const std::string& uid) const {
    return Ranks::Own(service, Board(Periods::Of(rule.period, service.Now())), uid);
}
int64_t Contest::End(Service& service) const { return Periods::EndOf(rule.period, service.Now()) / 1000; }

void Contest::EndAll(Service& service) {
    for (const Contest* contest : Contests::All()) {
        const std::string& name = contest->rule.name;
        const int64_t now = Periods::Of(contest->rule.period, service.Now());
        auto known = service.database.Run("SELECT period FROM contests WHERE name = ?", {name});
        if (!known.empty() && known[0].Number(0) >= now) continue;
        service.Step([&] {
            for (int64_t period = known.empty() ? now : known[0].Number(0); period < now; period++)
                contest->Pay(service, period);
            service.database.Run("INSERT OR REPLACE INTO contests VALUES(?, ?)", {name, now});
        });
    }
}

void Contest::Pay(Service& service, int64_t period) const {
    constexpr int everybody = -1;
    std::vector<Ranks::Entry> entries = Ranks::First(service, Board(period), everybody);
    if (rule.share) rule.share(entries);
    for (const Ranks::Entry& entry : entries) {
        const S2C_MailData letter =
            Letters::Send(service, entry.uid, rule.letter, Text("{0}|{1}", rule.text, entry.place),
                          rule.rewardOf(entry.place));
        if (const Session* session = service.FindSession(entry.uid)) Tell(*session, letter);
    }
    Ranks::Forget(service, Board(period));
}

}  // namespace vobrk
