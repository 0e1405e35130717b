#include "service/kit/ModeRun.h"

#include <algorithm>
#include <charconv>

#include "game/config/Heroes.h"
#include "game/core/Collections.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

const KeptTable parties("CREATE TABLE IF NOT EXISTS parties(uid TEXT PRIMARY KEY, room TEXT, players TEXT)");

int64_t NumberIn(const std::string& text) {
    int64_t number = 0;
    std::from_chars(text.data(), text.data() + text.size(), number);
    return std::max<int64_t>(number, 0);
}

}  // namespace

ModeRun::ModeRun(const C2S_Count& run)
    : scenes(run.rewardMulArray.empty() ? 0 : std::max(run.rewardMulArray[0], 0)) {
    const std::vector<std::string> parts = Split(run.gameTypeOtherMessage, '|');
    if (!parts.empty()) time = NumberIn(parts[0]);
    if (parts.size() > 1) score = NumberIn(parts[1]);
}

void NoteParty(Service& service, const std::string& room, const std::vector<std::string>& uids) {
    service.database.Step([&] {
        for (const std::string& uid : uids)
            service.database.Run("REPLACE INTO parties VALUES(?, ?, ?)", {uid, room, Join(uids, "|")});
    });
}

std::vector<std::string> PartyOf(Service& service, const std::string& uid, const std::string& room) {
    const auto rows =
        service.database.Run("SELECT players FROM parties WHERE uid = ? AND room = ?", {uid, room});
    return rows.empty() ? std::vector{uid} : Split(rows[0].Text(0), '|');
}

Party::Party(Service& service, const std::string& uid, const C2S_Count& run) {
    std::vector<std::string> all[5];
    for (const std::string& player : PartyOf(service, uid, run.roomId)) {
        const auto account = service.accounts.Find(player);
        if (!account) continue;
        const auto& told = run.roomNickNameArray;
        const auto found = std::ranges::find(told, account->nickname);
        const size_t place = found == told.end() ? 0 : static_cast<size_t>(found - told.begin());
        const bool isHero = place < run.characterName.size() &&
                            Heroes::characterNameIndexDic.contains(std::string(run.characterName[place]));
        auto number = [&](auto& list) {
            return std::to_string(place < list.size() ? std::max<int>(list[place], 0) : 0);
        };
        const std::string values[] = {account->nickname,
                                      isHero ? std::string(run.characterName[place]) : "BloodMage",
                                      number(run.characterLevel), number(run.characterSkin),
                                      service.profiles.Of(player).playerHeadFrame};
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

std::string Party::ToText() const {
    return Join(std::vector<std::string>{names, heroes, levels, skins, frames}, "\n");
}

}  // namespace vobrk
