#pragma once
#include <string>

namespace vobrk {

// The records of runs, to watch them again: a folder for each run, and in it for each level what the players
// did, with the room's state at its start beside it.
class SaveRecordManager {
public:
    // The file with the inputs of this level; empty when the folder has none.
    static std::string GetReplayFilePath(const std::string& folderPath, int level);
    static std::string RoomDataPath(std::string replayFilePath);  // the state's, which has no ending
};

}  // namespace vobrk
