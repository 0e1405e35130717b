#include "game/session/developer/Records.h"

#include <algorithm>

#include "engine/base/BaseTypeTranslate.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

constexpr std::string_view folder = "RecordReplay";

std::vector<std::string> Records::Runs() { return SaveFiles::Folders(folder); }

std::string Records::FolderOf(const std::string& run) { return std::string(folder) + "/" + run; }

std::vector<int> Records::Levels(const std::string& run) {
    constexpr std::string_view before = "Level", ending = ".data";
    std::vector<int> levels;
    for (const std::string& file : SaveFiles::Files(FolderOf(run))) {
        const size_t at = file.rfind(before);
        if (at == file.npos || !file.ends_with(ending)) continue;
        const size_t begin = at + before.size();
        levels.push_back(BaseTypeTranslate::ToInt(file.substr(begin, file.size() - ending.size() - begin)));
    }
    std::ranges::sort(levels);
    return levels;
}

}  // namespace vobrk
