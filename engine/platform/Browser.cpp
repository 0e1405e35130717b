#include "engine/platform/Browser.h"

#include <spawn.h>
#include <sys/wait.h>

#include <thread>

#include "engine/base/Log.h"

extern char** environ;

namespace vobrk {

namespace {

// Handed over as one argument, never through a shell.
bool OpenOnDesktop(const std::string& url) {
    std::string program = "xdg-open", address = url;
    char* arguments[] = {program.data(), address.data(), nullptr};
    pid_t process;
    if (posix_spawnp(&process, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
    std::thread([process] { waitpid(process, nullptr, 0); }).detach();  // it may run as long as the browser
    return true;
}

bool (*browser)(const std::string&) = OpenOnDesktop;

}  // namespace

void SetBrowser(bool (*open)(const std::string& url)) { browser = open ? open : OpenOnDesktop; }

bool OpenUrl(const std::string& url) {
    if (!url.starts_with("http://") && !url.starts_with("https://")) {
        Log::Error("not a web address: {0}", url);
        return false;
    }
    return browser(url);
}

}  // namespace vobrk
