#pragma once
#include <string>
#include <vector>

#include "engine/world/Component.h"
#include "game/lockstep/Neighbours.h"
#include "game/session/run/RunFiles.h"

namespace vobrk {

// Records the run while ReplayRecord says so, so that it can be watched again: a folder for each room, in it
// who played, and for each level what they did, with the room's state at its start beside it. A recorder
// lives as long as its scene.
class SaveRecordManager : public Component, public ITickRecorder {
public:
    static SaveRecordManager* Instance() { return current.Get(); }  // none: nothing is recorded
    // At a scene's start. If the player comes back to a run that was recorded, the recording goes on.
    static void Begin(bool isComingBack);

    void SetSyncedData(const std::vector<const SyncedData*>& records, int32_t tick) override;

    // The records on this device, by the names of their rooms. Names that can't be a folder's throw.
    static std::vector<std::string> GetRecordArray();
    static std::vector<std::string> GetRecordLevelArray(const std::string& roomName);  // all of its files
    static std::string GetRecordPath(const std::string& roomName);
    static bool ExistsRecord(const std::string& roomName);
    static void DeleteRecord(const std::string& roomName);
    static void ClearAllReplay();

    static std::string GetPath(const std::string& roomName, const std::string& fileName);
    static std::string GetLevelPath();  // the inputs of this level
    // The inputs of a level; empty when the folder has none.
    static std::string GetReplayFilePath(const std::string& folderPath, int level);
    static std::string RoomDataPath(const std::string& replayFilePath);  // the state's, which has no ending

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    void Update() override;
    void OnLevelPass() { isPassed = true; }
    void Finish();  // when it returns, everything is on the disk
    static void SaveBaseData();

    static inline Ref<SaveRecordManager> current;

    RunFiles files;
    bool isRecording = false;
    bool isPassed = false;
    double nextWrite = 0;
};

}  // namespace vobrk
