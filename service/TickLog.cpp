#include "service/TickLog.h"

#include <algorithm>

namespace vobrk {

namespace {

// With four ticks in each packet clients hardly ever have to ask for one, even when every tenth packet is
// lost.
constexpr int repeated = 4, packedTogether = 16;
constexpr size_t mostPacked = 10'000'000;  // bytes: 40 minutes of four players who fight by hand

TickRun Part(const TickRun& run, size_t from, size_t count) {
    auto begin = run.ticks.begin() + from;
    return {run.scene, run.first + static_cast<int32_t>(from), {begin, begin + count}};
}

// Calls `add` for as few runs as fit into datagrams.
template <class Add>
void Pack(const TickRun& run, Add add) {
    auto bytes = run.Encode();
    const size_t count = run.ticks.size();
    if (bytes.size() <= TickRun::mostBytes || count == 1) return add(run.first, std::move(bytes));
    Pack(Part(run, 0, count / 2), add);
    Pack(Part(run, count / 2, count - count / 2), add);
}

}  // namespace

void TickLog::Add(TickRun::Tick tick) {
    open.ticks.push_back(std::move(tick));
    if (open.ticks.size() < packedTogether + repeated) return;
    Pack(Part(open, 0, packedTogether), [this](int32_t first, Bytes run) {
        packedBytes += run.size();
        packed.push_back({first, std::move(run)});
    });
    for (; packedBytes > mostPacked; packed.pop_front()) packedBytes -= packed.front().run.size();
    open = Part(open, packedTogether, repeated);
}

TickLog::Bytes TickLog::Newest() const {
    const size_t size = open.ticks.size();
    for (size_t count = std::min<size_t>(repeated, size);; count--) {
        Bytes run = Part(open, size - count, count).Encode();
        if (run.size() <= TickRun::mostBytes || count <= 1) return run;
    }
}

void TickLog::Find(int32_t from, int32_t to, std::vector<Bytes>& runs) const {
    auto run = std::ranges::upper_bound(packed, from, {}, &Packed::first);
    if (run != packed.begin()) --run;
    for (; run != packed.end() && run->first < to && from < open.first; ++run) runs.push_back(run->run);
    if (to > open.first) Pack(open, [&](int32_t, Bytes run) { runs.push_back(std::move(run)); });
}

}  // namespace vobrk
