#include "service/TaskPlaces.h"

#include <algorithm>
#include <array>
#include <string_view>
#include <vector>

#include "game/config/GameType.h"

namespace vobrk {

namespace {

using namespace GameType;

struct Place {
    int from, to;            // ids
    std::vector<int> modes;  // any of them
    int difficulty = -1;     // of a long run; -1: any
    bool isTiered = false;   // each id needs the next tier
    bool isAlone = false;
};

const std::vector<Place> placesOfTasks = {
    {20003, 20003, {LongMap}},           {20007, 20007, {Tower}},
    {20008, 20009, {LongMap}},           {30016, 30016, {ActivityGamePlay}},
    {30017, 30017, {SkyBattle}},         {30030, 30030, {Tower}},
    {30031, 30031, {DeepDark}},          {30036, 30036, {LongMap}, 3},
    {30037, 30037, {LongMap}, 2},        {30038, 30038, {Tower, DeepDark, IDB}},
    {100002, 100002, {SeasonAdventure}}, {100104, 100106, {SeasonAdventure}},
    {100107, 100107, {EchoDream}}};

const std::vector<Place> placesOfAchievements = {{10006, 10008, {LongMap}, 1, true, true},
                                                 {10014, 10017, {LongMap}, 1},
                                                 {10018, 10021, {Tower}},
                                                 {10027, 10027, {LongMap}, 1},
                                                 {10030, 10032, {LongMap}, 2, true, true},
                                                 {10033, 10035, {LongMap}, 2},
                                                 {10042, 10042, {LongMap}, 0},
                                                 {10043, 10043, {LongMap}, 1},
                                                 {10044, 10044, {LongMap}, 2},
                                                 {10048, 10048, {LongMap}, 1},
                                                 {10052, 10054, {LongMap}, 3, true, true},
                                                 {10055, 10057, {LongMap}, 3},
                                                 {30000, 30001, {LongMap}},
                                                 {30005, 30005, {LongMap}, 1},
                                                 {30006, 30006, {LongMap}, 2},
                                                 {30007, 30007, {LongMap}, 3},
                                                 {40004, 40004, {ActivityGamePlay}},
                                                 {40009, 40010, {LongMap}},
                                                 {40011, 40011, {LongMap}, 2},
                                                 {40012, 40017, {LongMap}},
                                                 {60000, 60002, {DeepDark}},
                                                 {60003, 60005, {SkyBattle}},
                                                 {60006, 60008, {DeepDark}},
                                                 {60009, 60014, {IDB}},
                                                 {60015, 60019, {EchoDream}}};

// Alone with the weapon that one came with: in chapters II, III and IV, and in the tower.
constexpr struct {
    std::string_view hero;
    std::array<int, 4> ids;
} ownWeapons[] = {{"BloodMage", {10009, 10036, 10058, 10022}}, {"Bowman", {10010, 10037, 10059, 10023}},
                  {"Scat", {10011, 10038, 10060, 10024}},      {"Old", {10012, 10039, 10061, 10025}},
                  {"Bubble", {10013, 10040, 10062, 10026}},    {"CommanderLin", {10029, 10041, 10063, 10028}},
                  {"Lillian", {10045, 10046, 10064, 10047}},   {"Lilu", {10049, 10050, 10065, 10051}}};

// What the rows say by which it is paid (RunKind::Rewards).
struct Chapter {
    int difficulty = 0, tier = 1;

    explicit Chapter(std::string_view rewards) {
        if (rewards.starts_with("LongMapN4_")) {
            difficulty = 3;
        } else if (rewards.starts_with("LongMapDifficulty")) {
            difficulty = rewards.ends_with("DP-") ? 2 : 1;
        }
        const size_t digit = rewards.find_last_of("123");
        if (difficulty > 0 && digit != rewards.npos) tier = rewards[digit] - '0';
    }
};

struct Run {
    int mode;
    Chapter chapter;
    bool isAlone;
    std::string hero;  // of who plays alone

    bool Counts(const std::vector<Place>& places, int id) const {
        const auto place =
            std::ranges::find_if(places, [id](const Place& one) { return id >= one.from && id <= one.to; });
        if (place == places.end()) return true;
        return std::ranges::count(place->modes, mode) > 0 && (!place->isAlone || isAlone) &&
               (place->difficulty < 0 || place->difficulty == chapter.difficulty) &&
               (!place->isTiered || chapter.tier == id - place->from + 1);
    }
    bool CountsWeapon(int id) const {
        for (auto& [whose, ids] : ownWeapons) {
            const auto place = std::ranges::find(ids, id) - ids.begin();
            if (place == std::ssize(ids)) continue;
            const bool isThere =
                place == 3 ? mode == Tower : mode == LongMap && chapter.difficulty == place + 1;
            return isThere && isAlone && whose == hero;
        }
        return true;
    }
};

}  // namespace

void DropMisplaced(C2S_Count& count, const BegunRun* begun) {
    const bool isAlone = !begun || !begun->IsTogether();
    const Run run{count.gameType, Chapter(begun ? begun->rewards : ""), isAlone,
                  isAlone && count.characterName.size() == 1 ? std::string(count.characterName[0]) : ""};
    std::erase_if(count.dailyTask,
                  [&](const C2S_DailyTask& task) { return !run.Counts(placesOfTasks, task.taskId); });
    std::erase_if(count.achievemenetTask, [&](const C2S_DailyTask& task) {
        return !run.Counts(placesOfAchievements, task.taskId) || !run.CountsWeapon(task.taskId);
    });
}

}  // namespace vobrk
