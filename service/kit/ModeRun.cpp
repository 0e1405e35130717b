#include "service/kit/ModeRun.h"

#include <algorithm>
#include <charconv>
#include <set>

#include "game/config/Heroes.h"
#include "game/core/Collections.h"

namespace vobrk {

namespace {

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

Party::Party(Service& service, const std::string& uid, const C2S_Count& run) {
    constexpr int mostPlayers = 4;
    std::vector<std::string> all[5];
    auto add = [&](const Account& account, size_t place) {
        const bool isHero = place < run.characterName.size() &&
                            Heroes::characterNameIndexDic.contains(std::string(run.characterName[place]));
        const S2C_Login profile = service.profiles.Of(account.uid);
        auto number = [&](auto& list) {
            return std::to_string(place < list.size() ? std::max<int>(list[place], 0) : 0);
        };
        const std::string values[] = {
            account.nickname, isHero ? std::string(run.characterName[place]) : "BloodMage",
            number(run.characterLevel), number(run.characterSkin), profile.playerHeadFrame};
        for (size_t i = 0; i < std::size(values); i++) all[i].push_back(values[i]);
    };
    const Account own = service.accounts.Find(uid).value();
    std::set<std::string> members;
    for (size_t i = 0; i < std::min<size_t>(run.roomNickNameArray.size(), mostPlayers); i++) {
        const auto account = service.accounts.FindByName(run.roomNickNameArray[i]);
        if (account && members.insert(account->uid).second) add(*account, i);
    }
    if (!members.contains(uid)) {
        for (auto& list : all) list.clear();
        add(own, 0);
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
