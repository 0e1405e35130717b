#include "tests/weeks/PlayedRuns.h"

#include <unistd.h>

#include <algorithm>
#include <array>
#include <cstdio>
#include <filesystem>
#include <fstream>
#include <memory>
#include <stdexcept>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/RunKind.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/RunRewards.h"
#include "game/protocol/NetSystemManager.h"

namespace vobrk {

namespace {

using Story = PlayedRuns::Story;

RunKind KindOf(int chapter) {
    return {.gameType = GameType::LongMap, .difficulty = chapter, .chapterDifficulty = 1, .map = "LongMap"};
}

void Read(Story& story, const std::vector<std::string>& words) {
    const std::string& what = words.at(1);
    auto add = [&](std::vector<C2S_DailyTask>& counts) {
        C2S_DailyTask& count = counts.emplace_back();
        count.taskId = BaseTypeTranslate::ToInt(words.at(2));
        count.num = BaseTypeTranslate::ToInt(words.at(3));
    };
    if (what == "room") story.rooms++;
    if (what == "task") add(story.tasks);
    if (what == "achieved") add(story.achievements);
    if (what == "end") story.isWon = words.at(2) == "won";
    if (what == "born") {
        constexpr int leader = 2;
        const auto* row = PropertyConfig::Instance->TryGet(words.at(2));
        story.leaders += row && row->CharacterType == leader;
    }
}

Story Played(const std::string& options) {
    const std::string command = "build/release/runs --runs 1 --tasks 1 " + options + " 2>/dev/null";
    const std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen(command.c_str(), "r"), &pclose);
    if (!pipe) throw std::runtime_error("can't start " + command);
    Story story;
    std::array<char, 4096> line{};
    while (std::fgets(line.data(), line.size(), pipe.get())) {
        std::vector<std::string> words;
        for (const std::string& word : Split(Split(line.data(), '\n')[0], ' '))
            if (!word.empty()) words.push_back(word);
        if (words.size() > 1 && words[0].find(':') != std::string::npos) Read(story, words);
    }
    if (story.rooms == 0) throw std::runtime_error("no run came of " + command);
    return story;
}

}  // namespace

BegunRun PlayedRuns::Begun(int chapter, const std::string& uid, int64_t time) {
    const RunKind kind = KindOf(chapter);
    return {.players = {uid},
            .leader = uid,
            .time = time,
            .gameType = kind.gameType,
            .rewards = kind.Rewards(),
            .vitality = kind.Vitality()};
}

C2S_Count PlayedRuns::Play(int chapter, bool isFirst, int careful, const S2C_Login& account) {
    constexpr size_t enough = 12;
    constexpr const char* ways[] = {"LongMap", "LongMapDifficultyN2_0", "LongMapDifficultyN3_0",
                                    "LongMapDifficultyN4_2"};
    const int number = ++seed;
    const bool isCareful = number % 100 * 37 % 100 < careful;
    std::vector<Story>& stories = known[{chapter, isCareful}];
    if (chapter == 0 || stories.size() < enough) {
        const auto file = std::filesystem::temp_directory_path() / Text("account-{0}", getpid());
        const std::vector<uint8_t> bytes = NetSystemManager::GetProtocolBytes(account);
        std::ofstream(file, std::ios::binary)
            .write(reinterpret_cast<const char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
        stories.push_back(Played(Text("--seed {0} --hero BloodMage --way {1} --account {2} --player {3}",
                                      number, isFirst ? "LongMapFirst" : ways[chapter], file.string(),
                                      isCareful ? "careful" : "careless")));
        std::filesystem::remove(file);
    }
    const Story& story = chapter == 0 || stories.size() < enough
                             ? stories.back()
                             : stories[static_cast<size_t>(number) % enough];

    const int fallen = story.isWon ? story.leaders : std::max(0, story.leaders - 1);  // the last one won
    const char* grade = story.isWon ? "sss" : story.rooms > 8 ? "b" : story.rooms > 4 ? "c" : "d";
    const CountConfigRow& row = *CountConfig::Instance->Get(KindOf(chapter).Rewards() + grade);
    C2S_Count run;
    run.roomId = Text("run {0}", number);
    run.gameType = GameType::LongMap;
    run.gameResult = story.isWon;
    run.level = story.rooms;
    run.exp = row.ExpBaseNum;
    run.passCountConfig = row.ID;
    run.characterName = {"BloodMage"};
    run.moneyData.diamond = row.DiamondBaseNum;
    run.moneyData.newYearMoney = row.SummonStoneBaseNum;
    run.moneyData.crystal = row.CrystalBaseNum;
    run.moneyData.dollMatchineCoin = row.DollMachineCoinBaseNum;
    run.moneyData.star = 3 * fallen;
    run.dailyTask = story.tasks;
    run.achievemenetTask = story.achievements;
    return run;
}

}  // namespace vobrk
