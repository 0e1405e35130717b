#include "service/kit/ModeRun.h"

#include <algorithm>
#include <charconv>

#include "engine/base/Log.h"
#include "game/config/Heroes.h"
#include "game/core/Collections.h"
#include "game/protocol/messages/LoginMessages.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

namespace {

int64_t NumberIn(const std::string& text) {
    int64_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::max<int64_t>(number, 0);
}

}  // namespace

ModeRun::ModeRun(Service& service, const std::string& uid, const C2S_Count& run) {
    const auto begun = BegunRuns::Find(service, uid, run.roomId);
    if (!begun || begun->gameType != run.gameType) return;
    const std::vector<std::string> parts = Split(run.gameTypeOtherMessage, '|');
    const int64_t told = parts.empty() ? 0 : NumberIn(parts[0]);
    if (!begun->HadTimeFor(told, service.Now())) {
        Log::Warning("{0} has played for longer than there was time", uid);
        return;
    }
    this->begun = begun->time;
    scenes = run.rewardMulArray.empty() ? 0 : std::max(run.rewardMulArray[0], 0);
    if (begun->IsTogether()) scenes = std::min(scenes, static_cast<int>(begun->scenes.size()) + 1);
    time = std::max(told, begun->ShortestTime(scenes));
    if (parts.size() > 1) score = NumberIn(parts[1]);
}

std::vector<std::string> PartyOf(Service& service, const std::string& uid, const std::string& room) {
    const auto begun = BegunRuns::Find(service, uid, room);
    return begun ? begun->players : std::vector{uid};
}

Party::Party(Service& service, const std::string& uid, const C2S_Count& run)
    : Party(service, uid, run, PartyOf(service, uid, run.roomId)) {}

Party::Party(Service& service, const std::string& uid, const C2S_Count& run,
             const std::vector<std::string>& players) {
    std::vector<std::string> all[5];
    auto isThere = [&](const std::string& player) {
        return player == uid || run.roomUidArray.empty() || std::ranges::count(run.roomUidArray, player) > 0;
    };
    std::vector<std::string> ownFirst = players;
    std::ranges::stable_partition(ownFirst, [&](const std::string& player) { return player == uid; });
    for (const std::string& player : ownFirst) {
        if (!isThere(player)) continue;
        const auto account = service.accounts.Find(player);
        if (!account) continue;
        const BroughtHero hero = BegunRuns::HeroOf(service, uid, run, player);
        const bool isHero = Heroes::characterNameIndexDic.contains(hero.name);
        const std::string values[] = {
            account->nickname, isHero ? hero.name : "BloodMage", std::to_string(std::max(hero.level, 0)),
            std::to_string(std::max(hero.skin, 0)), service.profiles.Of(player).playerHeadFrame};
        for (size_t i = 0; i < std::size(values); i++) all[i].push_back(values[i]);
    }
    std::string* const texts[] = {&names, &heroes, &levels, &skins, &frames};
    for (size_t i = 0; i < std::size(texts); i++) *texts[i] = Join(all[i], "|");
}

Party::Party(const std::string& text) {
    const std::vector<std::string> parts = Split(text, '\n');
    std::string* const texts[] = {&names, &heroes, &levels, &skins, &frames};
    for (size_t i = 0; i < std::min(parts.size(), std::size(texts)); i++) *texts[i] = parts[i];
}

bool Party::IsWith(const Party& other) const {
    const std::vector<std::string> own = Split(names, '|');
    return std::ranges::any_of(Split(other.names, '|'),
                               [&](auto& name) { return std::ranges::count(own, name) > 0; });
}

void Party::Add(const Party& other) {
    const std::vector<std::string> own = Split(names, '|'), all = Split(other.names, '|');
    for (auto list : {&Party::names, &Party::heroes, &Party::levels, &Party::skins, &Party::frames}) {
        const std::vector<std::string> values = Split(other.*list, '|');
        for (size_t i = 0; i < std::min(all.size(), values.size()); i++)
            if (std::ranges::count(own, all[i]) == 0) this->*list += "|" + values[i];
    }
}

Party Party::Only(const std::string& name) const {
    const std::vector<std::string> all = Split(names, '|');
    const auto found = std::ranges::find(all, name);
    const size_t place = found == all.end() ? 0 : static_cast<size_t>(found - all.begin());
    Party only("");
    for (auto list : {&Party::names, &Party::heroes, &Party::levels, &Party::skins, &Party::frames}) {
        const std::vector<std::string> values = Split(this->*list, '|');
        if (place < values.size()) only.*list = values[place];
    }
    return only;
}

std::string Party::ToText() const {
    return Join(std::vector<std::string>{names, heroes, levels, skins, frames}, "\n");
}

void ShareRuns(Service&, std::vector<Ranks::Entry>& entries) {
    int place = 0;
    const Ranks::Entry* before = nullptr;
    for (Ranks::Entry& entry : entries) {
        const bool isSameRun = before && entry.result == before->result && entry.time == before->time &&
                               Party(entry.shown).IsWith(Party(before->shown));
        if (!isSameRun) place++;
        entry.place = place;
        before = &entry;
    }
}

std::vector<RankedRun> RunsOf(const std::vector<Ranks::Entry>& entries, size_t most) {
    std::vector<RankedRun> runs;
    for (const Ranks::Entry& entry : entries) {
        const auto known = std::ranges::find(runs, entry.place, [](auto& run) { return run.entry.place; });
        if (known != runs.end()) {
            known->party.Add(Party(entry.shown));
        } else if (runs.size() < most) {
            runs.push_back({entry, Party(entry.shown)});
        }
    }
    return runs;
}

}  // namespace vobrk
