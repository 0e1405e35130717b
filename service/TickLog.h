#pragma once
#include <deque>
#include <vector>

#include "game/online/Ticks.h"

namespace vobrk {

// Every tick of a scene so far, packed. A player who comes back computes them all.
class TickLog {
public:
    using Bytes = std::vector<uint8_t>;

    explicit TickLog(int32_t scene = 0) { open.scene = scene; }

    void Add(TickRun::Tick tick);
    // False once the scene is longer than anybody plays: then the first ticks are gone, and nobody can come
    // back.
    bool IsComplete() const { return packed.empty() || packed.front().first == 0; }
    size_t KeptBytes() const { return packedBytes + packed.size() * sizeof(Packed); }
    int32_t Scene() const { return open.scene; }
    int32_t Count() const { return open.first + static_cast<int32_t>(open.ticks.size()); }

    // Each is a TickRun: the last few ticks, and those runs that hold any from `from` to before `to`.
    Bytes Newest() const;
    void Find(int32_t from, int32_t to, std::vector<Bytes>& runs) const;

private:
    struct Packed {
        int32_t first;
        Bytes run;
    };

    std::deque<Packed> packed;  // in order
    size_t packedBytes = 0;
    TickRun open;  // the newest ones
};

}  // namespace vobrk
