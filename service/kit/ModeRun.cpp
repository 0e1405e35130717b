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
    scenes = run.rewardMulArray.empty() ? 0 : std::max(run.rewardMulArray[0], 0);
    if (begun->IsTogether()) scenes = std::min(scenes, static_cast<int>(begun->scenes.size()) + 1);
    time = std::max(told, begun->ShortestTime(scenes));
    if (parts.size() > 1) score = NumberIn(parts[1]);
}

std::vector<std::string> PartyOf(Service& service, const std::string& uid, const std::string& room) {
    const auto begun = BegunRuns::Find(service, uid, room);
    return begun ? begun->players : std::vector{uid};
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
