#pragma once

namespace vobrk {

// How the simulation gets its answers. While it is on, tree changes, casts, world
// queries, path requests and position searches of a tick are queued, computed after
// it and answered before the next one; while it is off, they run inside the call.
// Everything that answers them checks this flag. Main thread only.
inline bool IsAsyncUpdate = true;

// Switches it off for a scope. Used while answers are delivered, so that a callback that asks for something
// gets it at once.
class AnswerAtOnce {
public:
    AnswerAtOnce() { IsAsyncUpdate = false; }
    ~AnswerAtOnce() { IsAsyncUpdate = before; }
    AnswerAtOnce(const AnswerAtOnce&) = delete;

private:
    bool before = IsAsyncUpdate;
};

}  // namespace vobrk
