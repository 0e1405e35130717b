#include <benchmark/benchmark.h>
#include <sys/resource.h>

#include <fstream>
#include <thread>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Jobs.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Ui.h"
#include "engine/view/SoundPlayer.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/config/ConfigMap.h"
#include "game/core/SceneName.h"
#include "game/start/Servers.h"
#include "game/start/UILogin.h"
#include "game/ui/UIPanelManager.h"
#include "service/Service.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

constexpr int rowsInEachTable = 40;  // of 167

// A copy of the content with more rows in its tables.
void FillContent(const std::filesystem::path& folder) {
    std::filesystem::copy("content", folder / "content", std::filesystem::copy_options::recursive);
    for (const TableClass& table : ConfigMap::list()) {
        std::ofstream file(folder / "content/tables" / Text("{0}.txt", table.name), std::ios::app);
        const char* key = table.columns[0].type == Column::Type::Text ? "Row" : "";
        for (int row = 0; row < rowsInEachTable; row++)
            file << key << 900000 + row << std::string(table.columns.size() - 1, '$') << '\n';
    }
}

// Somebody who has agreed to everything and has a name.
void MakePlayer() {
    Account account;
    account.nickname = "abc";
    Service service;
    std::string uid = service.accounts.Add(account);
    std::string ticket = service.accounts.NewTicket(uid);
    PlayerPrefsManager::SavePlayerPrefsEncryption(PlayerPrefsKey::LastLoginUid, uid);
    PlayerPrefsManager::SavePlayerPrefsEncryption(PlayerPrefsKey::LoginTicket, ticket, uid);
    PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::IsAgreeMent, "true");
    SettingsStore::Default().Set<std::string>("IsAgree", "True");
}

// Frames at 60 a second, until this scene has been drawn.
void PlayUntil(std::string_view scene) {
    auto frame = std::chrono::steady_clock::now();
    while (SceneName::current() != scene) {
        std::this_thread::sleep_until(frame);
        frame = std::max(frame + std::chrono::microseconds(16667), std::chrono::steady_clock::now());
        World::Frame(1.0 / 60);
    }
}

// From the program's start to the login screen, and from the press there to the lobby, with the servers
// inside. Each step's time is in ms.
void BM_StartAndEnter(benchmark::State& state) {
    auto built = std::filesystem::read_symlink("/proc/self/exe").parent_path() / "content";
    TestFolder folder;
    FillContent(folder.path);
    std::filesystem::current_path(folder.path);
    SaveFiles::SetRoot(folder.path / "saved");
    SoundPlayer::StaySilent();
    Log::SetPrinted(Log::Level::Error);
    int hook = Log::AddHook([&](Log::Level, const std::string& line) {
        size_t end = line.find(" took ");
        if (line.starts_with("start: ") && end != line.npos)
            state.counters[line.substr(7, end - 7)] = std::stod(line.substr(end + 6));
    });
    Jobs::SetWorkers(std::max(1, static_cast<int>(std::thread::hardware_concurrency()) - 1));
    MainThread::ClaimForThisThread();
    auto addContent = [&] {
        AssetPackage::Default().AddFolder("content");
        AssetPackage::Default().AddFolder(built);
    };
    addContent();
    MakePlayer();
    World::Quit();
    AssetPackage::Default().Clear();

    for (auto _ : state) {
        double start = Clock::Seconds();
        addContent();
        Servers servers;
        Stage::Open(Screen::InMemory(1280, 720));
        Ui::Open();
        SceneLoader::Load(std::string(SceneName::Scene_Driver));
        PlayUntil(SceneName::Scene_Login);
        double press = Clock::Seconds();
        UIPanelManager::GetPanel<UILogin>()->startGameBtn->onClick.Raise("click");
        PlayUntil(SceneName::Scene_Lobby);
        state.counters["TO LOGIN"] = (press - start) * 1000;
        state.counters["TO LOBBY"] = (Clock::Seconds() - press) * 1000;
        World::Quit();
    }
    rusage usage;
    getrusage(RUSAGE_SELF, &usage);
    state.counters["MEGABYTES"] = static_cast<double>(usage.ru_maxrss) / 1024;
    Log::RemoveHook(hook);
}
BENCHMARK(BM_StartAndEnter)->Unit(benchmark::kMillisecond)->Iterations(1)->UseRealTime();

}  // namespace
