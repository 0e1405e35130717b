// Plays one battle twice: first without a screen, then with the same inputs, the whole game around it and all
// its views. If the simulation asks a view, a panel or the account for anything, the two battles will differ.
#include <cstdio>

#include "engine/base/Log.h"
#include "engine/view/SoundPlayer.h"
#include "engine/world/SceneLoader.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/session/end/RunEnding.h"
#include "tests/battle/Battle.h"
#include "tests/battle/SeenGame.h"

using namespace vobrk;

namespace {

struct Played {
    Bytes inputs;                    // as they are sent
    std::vector<std::string> ticks;  // every number of each
};

Played PlayUnseen() {
    Battle::HoldClock();
    Battle::LoadGame();
    *RunEnding::show = [](bool) {};
    Battle battle(Battle::Tour, 4);
    RoomCustomDataManager::Instance()->roomName = "Unseen";  // the name of the recording
    battle.PlayAutomatically(2);
    battle.PlayByHand();
    Played played;
    battle.input = [&, play = battle.input](SyncedData& record) {
        play(record);
        record.Encode(played.inputs);
    };
    battle.state.keepsLines = true;
    battle.onTick = [&] {
        battle.WriteDown();
        played.ticks.push_back(battle.state.TakeLines());
    };
    while (!battle.IsOver()) battle.NextTick();
    return played;
}

// Prints the first line in which two texts differ.
void PrintDifference(const std::string& unseen, const std::string& seen) {
    size_t line = 0;
    for (size_t i = 0; i < std::min(unseen.size(), seen.size()) && unseen[i] == seen[i]; i++) {
        if (unseen[i] == '\n') line = i + 1;
    }
    auto lineOf = [line](const std::string& text) { return text.substr(line, text.find('\n', line) - line); };
    std::printf("  without views: %s\n  with them:     %s\n", lineOf(unseen).c_str(), lineOf(seen).c_str());
}

bool PlaySeen(const Played& unseen) {
    SeenGame game(640, 360);
    SceneLoader::SetHold({});  // a room would end before its first picture is shown
    Battle::HoldClock();
    RoomCustomDataManager::Instance()->recordLocalPlayerSelect = 2;  // watches from another player's side
    Battle battle(Battle::Tour, 4);
    RoomCustomDataManager::Instance()->roomName = "Seen";
    battle.PlayAutomatically(2);
    battle.ticksPerFrame = 3;  // frames come at any moment
    WireReader inputs(unseen.inputs);
    battle.input = [&](SyncedData& record) { record = SyncedData::Decode(inputs); };
    battle.state.keepsLines = true;
    bool isSame = true;
    battle.onTick = [&] {
        battle.WriteDown();
        const std::string lines = battle.state.TakeLines(), &expected = unseen.ticks.at(battle.ticks - 1);
        isSame = lines == expected;
        if (isSame) return;
        std::printf("tick %d differs when the battle is shown:\n", battle.ticks);
        PrintDifference(expected, lines);
    };
    while (!battle.IsOver() && isSame) battle.NextTick();
    return isSame && Stage::DrawCalls() > 0;
}

}  // namespace

int main() {
    SoundPlayer::StaySilent();
    Log::SetPrinted(Log::Level::Warning);
    int errors = 0;
    Log::AddHook([&](Log::Level level, const std::string&) { errors += level == Log::Level::Error; });
    const Played unseen = PlayUnseen();
    if (!PlaySeen(unseen)) return 1;
    std::printf("with and without views the same %zu ticks, and %d errors\n", unseen.ticks.size(), errors);
    return errors > 0;
}
