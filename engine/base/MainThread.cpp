#include "engine/base/MainThread.h"

#include <deque>
#include <mutex>
#include <thread>

#include "engine/base/Log.h"

namespace vobrk {

namespace {

struct Queue {
    std::mutex lock;
    std::deque<std::function<void()>> actions;
    std::thread::id main;
};

Queue& TheQueue() {
    static Queue queue;
    return queue;
}

}  // namespace

void MainThread::Post(std::function<void()> action) {
    std::lock_guard guard(TheQueue().lock);
    TheQueue().actions.push_back(std::move(action));
}

void MainThread::Drain() {
    for (;;) {
        std::function<void()> action;
        {
            std::lock_guard guard(TheQueue().lock);
            if (TheQueue().actions.empty()) return;
            action = std::move(TheQueue().actions.front());
            TheQueue().actions.pop_front();
        }
        if (!Contained("main-thread queue", action)) return;
    }
}

void MainThread::ClaimForThisThread() {
    std::lock_guard guard(TheQueue().lock);
    TheQueue().main = std::this_thread::get_id();
}

bool MainThread::IsMain() {
    std::lock_guard guard(TheQueue().lock);
    if (TheQueue().main == std::thread::id()) TheQueue().main = std::this_thread::get_id();
    return TheQueue().main == std::this_thread::get_id();
}

}  // namespace vobrk
