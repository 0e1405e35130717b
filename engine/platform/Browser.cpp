#include "engine/platform/Browser.h"

#include <spawn.h>
#include <sys/wait.h>

#include <thread>

#include "engine/base/Log.h"
#include "engine/base/MainThread.h"

extern char** environ;

namespace vobrk {

namespace {

// Handed over as one argument, never through a shell.
bool OpenOnDesktop(const std::string& url) {
    std::string program = "xdg-open", address = url;
    char* arguments[] = {program.data(), address.data(), nullptr};
    pid_t process;
    if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
    int status = 0;
    return waitpid(process, &status, 0) == process && status == 0;
}

bool (*browser)(const std::string&) = nullptr;  // none: the desktop's

}  // namespace

void SetBrowser(bool (*open)(const std::string& url)) { browser = open; }

void OpenUrl(const std::string& url, std::function<void()> onFailure) {
    if (!url.starts_with("http://") && !url.starts_with("https://")) {
        return Log::Error("not a web address: {0}", url);
    }
    if (browser) {
        if (!browser(url)) onFailure();
        return;
    }
    // On a thread of its own, since the program may run as long as the browser.
    std::thread([url, onFailure = std::move(onFailure)]() mutable {
        if (!OpenOnDesktop(url)) MainThread::Post(std::move(onFailure));
    }).detach();
}

}  // namespace vobrk
