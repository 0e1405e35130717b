#pragma once

namespace vobrk {

// How the simulation gets its answers. While it is on, tree changes, casts, world
// queries, path requests and position searches of a tick are queued, computed after
// it and answered before the next one; while it is off, they run inside the call.
// Every service that answers them looks here. Main thread only.
inline bool IsAsyncUpdate = true;

// Off for a scope: around the delivery of answers, so that what a callback asks for
// comes at once.
class AnswerAtOnce {
public:
    AnswerAtOnce() { IsAsyncUpdate = false; }
    ~AnswerAtOnce() { IsAsyncUpdate = before; }
    AnswerAtOnce(const AnswerAtOnce&) = delete;

private:
    bool before = IsAsyncUpdate;
};

}  // namespace vobrk
