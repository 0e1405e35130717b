#include "game/online/Ticks.h"

#include <stdexcept>
#include <utility>

#include "engine/base/Protocol16.h"
#include "engine/base/Squeeze.h"

namespace vobrk {

namespace {

constexpr size_t mostUnpacked = 1'000'000;
constexpr int32_t mostTicks = 100'000'000;  // in a scene
constexpr size_t mostGaps = 20;             // to ask for at once
constexpr int32_t few = 40;                 // as many as fit into a packet or two
constexpr double interval = 0.1;            // seconds between two questions

}  // namespace

std::vector<uint8_t> TickRun::Encode() const {
    StreamBuffer all, out;
    for (const Tick& tick : ticks) Protocol16::SerializeByteArray(all, tick);
    Protocol16::SerializeInteger(out, scene);
    Protocol16::SerializeInteger(out, first);
    out.Write(Squeeze(all.ToArray()));
    return out.ToArray();
}

TickRun TickRun::Decode(std::span<const uint8_t> bytes) {
    StreamBuffer in({bytes.begin(), bytes.end()});
    TickRun run;
    run.scene = Protocol16::DeserializeInteger(in);
    run.first = Protocol16::DeserializeInteger(in);
    if (run.first < 0 || run.first > mostTicks) throw std::runtime_error("no ticks");
    StreamBuffer all(Unsqueeze(in.ToArrayFromPos(), mostUnpacked));
    while (all.Left() > 0) run.ticks.push_back(Protocol16::DeserializeByteArray(all));
    return run;
}

void TickReceiver::Begin() {
    *this = {};
    isListening = true;
}

std::vector<TickRun::Tick> TickReceiver::Take(std::span<const uint8_t> bytes) {
    if (!isListening) return {};
    TickRun run = TickRun::Decode(bytes);
    if (run.scene < scene) return {};
    if (run.scene > scene) {
        Begin();
        scene = run.scene;
    }
    int32_t number = run.first;
    for (TickRun::Tick& tick : run.ticks) {
        if (number >= next) early.try_emplace(number, std::move(tick));
        number++;
    }
    std::vector<TickRun::Tick> ready;
    for (; early.contains(next); next++) ready.push_back(std::move(early.extract(next).mapped()));
    return ready;
}

std::optional<std::vector<int32_t>> TickReceiver::Missing(double now, double roundTrip) {
    if (early.empty() || now < nextQuestion) return {};
    std::vector<int32_t> question{scene};
    int32_t expected = next, missing = 0;
    for (auto& [number, tick] : early) {
        if (number > expected) question.insert(question.end(), {expected, number});
        missing += number - expected;
        if (question.size() > 2 * mostGaps) break;
        expected = number + 1;
    }
    nextQuestion = now + interval + (missing > few ? roundTrip : 0);
    return question;
}

}  // namespace vobrk
