#include <benchmark/benchmark.h>

#include <algorithm>
#include <thread>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Clock.h"
#include "engine/base/Jobs.h"
#include "engine/base/MainThread.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Ui.h"
#include "engine/view/Input.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/start/LoneRun.h"
#include "game/start/Servers.h"
#include "game/view/input/PCInput.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

constexpr double frame = 1.0 / 60;

void Play(double seconds) {
    for (double passed = 0; passed < seconds; passed += frame) World::Frame(frame);
}

Widget& Find(std::string_view name) {
    for (Widget* widget : World::FindComponents<Widget>(true)) {
        if (widget->Owner()->name == name) return *widget;
    }
    throw std::runtime_error("there is no " + std::string(name));
}

// How long a finger on the attack waits, alone: until the button looks held, and until the shot is out. The
// greatest of many presses, at any moment between two ticks.
void BM_FingerToShot(benchmark::State& state) {
    TestFolder folder;
    SaveFiles::SetRoot(folder.path);
    SoundPlayer::StaySilent();
    Jobs::SetWorkers(std::max(1, static_cast<int>(std::thread::hardware_concurrency()) - 1));
    MainThread::ClaimForThisThread();
    AssetPackage::Default().AddFolder("content");
    AssetPackage::Default().AddFolder(std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                      "content");
    Clock::Lead clock;
    Servers servers;
    std::function<void()> touch;  // as the screen would tell it
    Stage::Open(Screen::InMemory(1280, 720));
    World::OnFrame(FramePhase::Input, [&] {
        if (touch) std::exchange(touch, nullptr)();
    });
    Ui::Open();
    LoneRun{.room = "Camp", .hero = "Old"}.Begin();
    PCInput::Init(true);
    while (SceneName::current() != "Camp" || SceneLoader::IsLoading()) Play(frame);
    Play(2);

    const PropertyHolder& hero = *PropertyManager::Instance()->localPlayer;
    const auto& magazine = *hero.equipmentManager->weapon->skillContainer->bulletNumSkillCondition;
    const Widget& attack = Find("btn1Obj");
    const SceneObject& held = *attack.Owner()->Find("Held");
    int mostTicks = 0, mostFrames = 0, mostFramesToLook = 0;
    for (auto _ : state) {
        World::Frame(frame * (0.1 + 0.1 * static_cast<double>(state.iterations() % 10)));
        touch = [&] { Input::OnTouch(1, TouchPhase::Began, Ui::CenterOf(attack).value()); };
        const int before = magazine.curCilp, tick = LockvaneManager::Ticks();
        int frames = 0, framesToLook = 0;
        while (magazine.curCilp == before && frames < 60) {
            World::Frame(frame);
            frames++;
            if (framesToLook == 0 && held.IsActive()) framesToLook = frames;
        }
        mostTicks = std::max(mostTicks, LockvaneManager::Ticks() - tick);
        mostFrames = std::max(mostFrames, frames);
        mostFramesToLook = std::max(mostFramesToLook, framesToLook);
        touch = [] { Input::OnTouch(1, TouchPhase::Ended, {}); };
        Play(2.5);  // the next shot, and a reload
    }
    state.counters["TICKS TO THE SHOT"] = mostTicks;
    state.counters["FRAMES TO THE SHOT"] = mostFrames;
    state.counters["FRAMES TO THE LOOK"] = mostFramesToLook;
    World::Quit();
    AssetPackage::Default().Clear();
}
BENCHMARK(BM_FingerToShot)->Unit(benchmark::kMillisecond)->Iterations(40);

}  // namespace
