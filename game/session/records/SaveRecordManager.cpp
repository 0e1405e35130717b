#include "game/session/records/SaveRecordManager.h"

#include "engine/base/Text.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

std::string SaveRecordManager::GetReplayFilePath(const std::string& folderPath, int level) {
    const std::string ending = Text("Level{0}.data", level);
    for (const std::string& file : SaveFiles::Files(folderPath)) {
        if (file.ends_with(ending)) return folderPath + "/" + file;
    }
    return {};
}

std::string SaveRecordManager::RoomDataPath(std::string replayFilePath) {
    const std::string ending = ".data";
    for (size_t at; (at = replayFilePath.find(ending)) != std::string::npos;) {
        replayFilePath.erase(at, ending.size());
    }
    return replayFilePath;
}

}  // namespace vobrk
