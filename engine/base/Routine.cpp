#include "engine/base/Routine.h"

#include "engine/base/Log.h"

namespace vobrk {

std::suspend_always Routine::promise_type::await_transform(std::function<bool()> condition) {
    ready = std::move(condition);
    return {};
}

std::suspend_always Routine::promise_type::await_transform(Routine routine) {
    nested = std::make_unique<Routine>(std::move(routine));
    return {};
}

bool Routine::Step(double now) {
    auto& promise = handle.promise();
    if (promise.nested) {
        if (promise.nested->Step(now)) return true;
        promise.nested.reset();
    }
    if (promise.delay) {
        promise.until = now + *promise.delay;
        promise.delay.reset();
    }
    if (now < promise.until) return true;
    if (promise.ready) {
        if (!promise.ready()) return true;
        promise.ready = nullptr;
    }

    handle.resume();
    if (promise.failure) std::rethrow_exception(std::exchange(promise.failure, nullptr));
    if (handle.done()) return false;
    // Waits begin now, not at the next step.
    if (promise.delay) {
        promise.until = now + *promise.delay;
        promise.delay.reset();
    }
    if (promise.nested) return promise.nested->Step(now) ? true : (promise.nested.reset(), Step(now));
    return true;
}

int Routines::Start(Routine routine, double now, int64_t frame) {
    Running& one = running.emplace_back(Running{++lastId, frame, std::move(routine)});
    int id = one.id;
    StepOne(one, now);
    DropStopped();
    return id;
}

void Routines::Stop(int id) {
    for (Running& one : running) {
        if (one.id == id) one.stopped = true;
    }
    DropStopped();
}

void Routines::StopAll() {
    for (Running& one : running) one.stopped = true;
    DropStopped();
}

void Routines::Step(double now, int64_t frame) {
    for (Running& one : running) {
        if (one.firstFrame != frame && !one.stopped) StepOne(one, now);
    }
    DropStopped();
}

void Routines::StepOne(Running& one, double now) {
    depth++;
    bool goesOn = false;
    Contained("routine", [&] { goesOn = one.routine.Step(now); });
    if (!goesOn) one.stopped = true;
    depth--;
}

void Routines::DropStopped() {
    if (depth == 0) running.remove_if([](const Running& one) { return one.stopped; });
}

}  // namespace vobrk
