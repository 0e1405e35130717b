#include "game/session/run/RunSaver.h"

#include "engine/base/Kinds.h"
#include "engine/base/Routine.h"
#include "engine/platform/SaveFiles.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/account/Send.h"
#include "game/account/connection/LastRoom.h"
#include "game/account/runs/SaveFault.h"
#include "game/app/PlayerPrefsKey.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/battle/BattleState.h"
#include "game/core/SceneName.h"
#include "game/lockstep/LvPlayer.h"
#include "game/lockstep/MyDefaultLockstep.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<RunSaver> registered;

void Remember(PlayerPrefsKey key, const std::string& value) {
    PlayerPrefsManager::SavePlayerPrefs<std::string>(key, value, QuillonNetwork::player().UserId);
}

}  // namespace

void RunSaver::Awake() {
    current = this;
    neighbours->runSave = this;
    const RoomState& run = *RoomCustomDataManager::Instance();
    isSaving = RunFiles::AreOurs();
    if (!isSaving) Log::Warning("another game plays this run: here it isn't saved");
    SaveRoomData();
    if (isSaving) files.Finish();  // before anything is paid for it
    LastRoom::Set(run.roomName);
    StartRoutine(TellPlace());
}

// Waits for the connection, since the player is only just leaving the room that led here.
Routine RunSaver::TellPlace() {
    co_await &QuillonNetwork::CustomIsConnected;
    C2S_PlaySceneState state;
    state.type = 1;
    Send(state);
}

void RunSaver::SaveRoomData() {
    SingleRecord::Files names = SingleRecord::Names();
    const RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    if (SceneName::IsDeepDark()) {
        Remember(PlayerPrefsKey::LastSpecialJoinRoomName, SceneName::current());
        Remember(PlayerPrefsKey::LastSpecialJoinServerRoomName, run.roomName);
        names.roomData = SingleRecord::NewSpecialNames().roomData;
    }
    if (MyLockvaneManager::IsLoadSingleRecord) return files.Continue(names);
    SingleRecord::RememberContent(names.roomData);
    Contained("SingleCustomLockvaneManager SerializeData", [&] { files.Begin(names, run.Serialize()); });
}

void RunSaver::Start() {
    if (MyLockvaneManager::IsLoadSingleRecord) StartRoutine(LoadSyncedData());
}

void RunSaver::SetSyncedData(const std::vector<const SyncedData*>& records, int32_t tick) {
    if (!MyLockvaneManager::IsLoadSingleRecord && isSaving) files.Add(records, tick);
}

void RunSaver::Update() {
    if (!isSaving || World::Time().unscaledTime < nextWrite) return;
    nextWrite = World::Time().unscaledTime + 1;
    if (!files.Write()) SaveFault::WarnOnce();
}

void RunSaver::Stop() {
    if (!current) return;
    current->isSaving = false;
    current->files.Drop();
}

void RunSaver::OnDestroy() {
    if (neighbours->runSave == this) neighbours->runSave = nullptr;
    if (isSaving) files.Finish();
}

// --- A saved run goes on

// If the game was killed while writing the last input, the rest of it is removed from the file, since the run
// goes on behind it.
std::vector<SyncedData> RunSaver::SavedInputs() {
    const std::string name = SingleRecord::Names().syncedData;
    const std::string saved = SaveFiles::Load(name).value_or("");
    size_t whole = 0;
    std::vector<SyncedData> records =
        SyncedData::DecodeSaved({reinterpret_cast<const uint8_t*>(saved.data()), saved.size()}, whole);
    if (whole < saved.size()) {
        std::filesystem::resize_file(SaveFiles::PathOf(name), whole);  // works on a full disk too
    }
    return records;
}

Routine RunSaver::LoadSyncedData() {
    constexpr int TicksInAFrame = 1000;
    co_await [] { return MyLockvaneManager::instance()->Lockstep() != nullptr; };
    MyDefaultLockstep& lockstep = *MyLockvaneManager::instance()->Lockstep();
    for (SyncedData& record : SavedInputs()) lockstep.TakeRecord(std::move(record));

    MyLockvaneManager::SetReconnectState(true);
    MyLockvaneManager::ForceStart();
    while (lockstep.ticks < MyLockvaneManager::RunInFirstTick && lockstep.NewUpdate(true)) {
    }
    co_await [&] { return lockstep.DeliverAnswers(); };
    MyLockvaneManager::ForceOnServerGameStarted();
    while (!SceneLoader::IsLoading() && lockstep.NewUpdate(true)) {
        if (lockstep.ticks % TicksInAFrame == 0) co_await NextFrame();
    }
    MyLockvaneManager::IsLoadSingleRecord = false;
    if (!SceneLoader::IsLoading()) GoOn(lockstep);
}

void RunSaver::GoOn(MyDefaultLockstep& lockstep) {
    MyLockvaneManager::SetReconnectState(false);
    const int32_t played = lockstep.ticks - MyLockvaneManager::RunInFirstTick;
    MyLockvaneManager::SetOffsetServerMillisecondsTime(int64_t{played + MyLockvaneManager::CurSyncWindow()} *
                                                       LockvaneManager::DeltaMilliTime());
    if (IPrediction* prediction = neighbours->prediction) {
        prediction->ForceSetTick(lockstep.ticks - 1);
        prediction->Update(lockstep.ticks);
    }
    if (played <= 0) {  // the player's hands are asked from the next tick on
        lockstep.TakeRecord(SyncedData(lockstep.localPlayer->playerInfo->id, 0, lockstep.curSceneName));
    }
    MyLockvaneManager::SetPlayTime(0);
    if (!battleState->isGameOver) {  // nobody may strike before the player has looked
        MyLockvaneManager::IsStopInSinglePlayerMode(true);
        UIPanelManager::ShowPanel("NewSettingNotification");
    }
    MyLockvaneManager::instance()->SetEnabled(true);
}

}  // namespace vobrk
