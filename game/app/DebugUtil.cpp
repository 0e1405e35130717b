#include "game/app/DebugUtil.h"

#include <cstdlib>
#include <ctime>
#include <filesystem>
#include <fstream>

namespace vobrk {

void DebugUtil::DebugToDesktop(int id, const std::string& str) {
    const char* home = std::getenv("HOME");
    const std::filesystem::path desktop = std::filesystem::path(home ? home : "") / "Desktop";
    if (!std::filesystem::is_directory(desktop)) return;
    const std::time_t now = std::time(nullptr);
    char date[32];
    std::strftime(date, sizeof date, "[%Y:%m:%d %I:%M:%S] ", std::localtime(&now));
    std::ofstream file;
    file.exceptions(std::ios::failbit | std::ios::badbit);
    file.open(desktop / Text("Debug_{0}.txt", id), std::ios::app);
    file << date << str << '\n';
}

}  // namespace vobrk
