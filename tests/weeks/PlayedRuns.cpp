#include "tests/weeks/PlayedRuns.h"

#include <algorithm>
#include <array>
#include <cstdio>
#include <memory>
#include <stdexcept>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/RunRewards.h"

namespace vobrk {

namespace {

struct Story {
    int rooms = 0, foes = 0, elites = 0, leaders = 0, cards = 0, spent = 0;
    bool isWon = false, hasFoundWeapon = false;
    std::string weapon;

    void Read(const std::vector<std::string>& words) {
        enum { ordinary, elite, leader };
        const std::string& what = words.at(1);
        if (what == "room") {
            rooms++;
            if (weapon.empty()) weapon = words.back();
            hasFoundWeapon = hasFoundWeapon || words.back() != weapon;
        } else if (what == "born") {
            const auto* row = PropertyConfig::Instance->TryGet(words.at(2));
            const int kind = row ? row->CharacterType : ordinary;
            (kind == leader ? leaders : kind == elite ? elites : foes)++;
        } else if (what == "offer") {
            cards++;
        } else if (what == "buy") {
            spent += BaseTypeTranslate::ToInt(words.at(3));
        } else if (what == "end") {
            isWon = words.at(2) == "won";
        }
    }
};

Story Played(const std::string& options) {
    const std::string command = "build/release/runs --runs 1 " + options + " 2>/dev/null";
    const std::unique_ptr<FILE, int (*)(FILE*)> pipe(popen(command.c_str(), "r"), &pclose);
    if (!pipe) throw std::runtime_error("can't start " + command);
    Story story;
    std::array<char, 4096> line{};
    while (std::fgets(line.data(), line.size(), pipe.get())) {
        std::vector<std::string> words;
        for (const std::string& word : Split(Split(line.data(), '\n')[0], ' '))
            if (!word.empty()) words.push_back(word);
        if (words.size() > 1 && words[0].find(':') != std::string::npos) story.Read(words);
    }
    if (story.rooms == 0) throw std::runtime_error("no run came of " + command);
    return story;
}

}  // namespace

C2S_Count PlayedRuns::Play(const Way& way, int skill) {
    const int number = ++seed;
    const Story story =
        Played(Text("--seed {0} --hero {1} --way {2} --account {3} --player {4}", number, way.hero, way.name,
                    way.account, number * 37 % 100 < skill ? "careful" : "careless"));
    const int fallen = story.isWon ? story.leaders : std::max(0, story.leaders - 1);  // the last one won
    const char* grade = story.isWon ? "sss" : story.rooms > 8 ? "b" : story.rooms > 4 ? "c" : "d";
    const CountConfigRow& row = *CountConfig::Instance->Get(Text("LongMap-{0}", grade));
    C2S_Count run;
    run.roomId = Text("run {0}", number);
    run.gameType = GameType::LongMap;
    run.gameResult = story.isWon;
    run.level = story.rooms;
    run.exp = row.ExpBaseNum;
    run.passCountConfig = row.ID;
    run.characterName = {way.hero};
    run.moneyData.diamond = row.DiamondBaseNum;
    run.moneyData.newYearMoney = row.SummonStoneBaseNum;
    run.moneyData.crystal = row.CrystalBaseNum;
    run.moneyData.dollMatchineCoin = row.DollMachineCoinBaseNum;
    run.moneyData.star = 3 * fallen;
    // The deck has energy for three cards.
    for (auto [task, num] : {std::pair{100001, 1},
                             {20004, story.foes},
                             {20005, story.elites},
                             {20010, std::min(3, story.rooms / 2)},
                             {20012, story.cards > 4 ? 1 : 0},
                             {20013, int{story.hasFoundWeapon}},
                             {30003, fallen},
                             {30004, int{story.isWon}},
                             {30005, int{story.isWon}},
                             {30006, story.spent},
                             {30013, int{story.isWon}}}) {
        C2S_DailyTask& count = run.dailyTask.emplace_back();
        count.taskId = task;
        count.num = num;
    }
    for (auto [task, num] : {std::pair{10000, story.elites}, {10003, fallen}, {40000, story.cards}}) {
        C2S_DailyTask& count = run.achievemenetTask.emplace_back();
        count.taskId = task;
        count.num = num;
    }
    return run;
}

}  // namespace vobrk
