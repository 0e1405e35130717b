#pragma once
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace vobrk {

// For how many seconds a process's main thread has waited for a processor. What is slow only because of that
// isn't the program's fault. 0 where the system doesn't count it.
inline double Starved(pid_t process = getpid()) {
    double running = 0, waiting = 0;
    std::ifstream("/proc/" + std::to_string(process) + "/schedstat") >> running >> waiting;
    return waiting / 1e9;
}

// The same for all threads of this process together.
inline double StarvedThreads() {
    double all = 0;
    for (auto& thread : std::filesystem::directory_iterator("/proc/self/task"))
        all += Starved(std::stoi(thread.path().filename()));
    return all;
}

}  // namespace vobrk
