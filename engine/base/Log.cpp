#include "engine/base/Log.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <memory>
#include <mutex>
#include <vector>

namespace vobrk {

namespace {

struct Hooks {
    std::mutex lock;
    std::map<int, std::shared_ptr<Log::Hook>> byId;
    int lastId = 0;
};

Hooks& TheHooks() {
    static Hooks& hooks = *new Hooks;  // destructors of static objects write too
    return hooks;
}

std::atomic<Log::Level> printed = Log::Level::Info;
thread_local bool insideHook = false;

}  // namespace

void Log::Write(Level level, const std::string& line) {
    static constexpr const char* marks[] = {"info", "warning", "error"};
    if (level >= printed) std::fprintf(stderr, "%s: %s\n", marks[static_cast<int>(level)], line.c_str());
    if (insideHook) return;

    std::vector<std::shared_ptr<Hook>> heard;
    {
        std::lock_guard guard(TheHooks().lock);
        for (auto& [id, hook] : TheHooks().byId) heard.push_back(hook);
    }
    insideHook = true;
    for (auto& hook : heard) {
        try {
            (*hook)(level, line);
        } catch (...) {
            std::fprintf(stderr, "error: a log hook failed\n");
        }
    }
    insideHook = false;
}

void Log::Thrown(std::string_view place, const char* what) { Error("{0}: {1}", place, what); }

int Log::AddHook(Hook hook) {
    std::lock_guard guard(TheHooks().lock);
    int id = ++TheHooks().lastId;
    TheHooks().byId[id] = std::make_shared<Hook>(std::move(hook));
    return id;
}

void Log::RemoveHook(int id) {
    std::lock_guard guard(TheHooks().lock);
    TheHooks().byId.erase(id);
}

void Log::SetPrinted(Level lowest) { printed = lowest; }

}  // namespace vobrk
