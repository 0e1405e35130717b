#include "service/Ticker.h"

#include <algorithm>

#include "game/lockstep/LockstepNotices.h"

namespace vobrk {

Ticker::Ticker(std::string scene, int tickLength)
    : scene(std::move(scene)), tickLength(std::max(tickLength, 10)) {}

void Ticker::SetHere(int player, bool isHere) {
    if (!startTime || seats.contains(player)) seats[player].isHere = isHere;
}

void Ticker::TakeReady(int player, const Bytes& message) {
    if (SyncedInfo::Decode(message).sceneName == scene && seats.contains(player))
        seats[player].isReady = true;
}

void Ticker::TakeInput(int player, const Bytes& message) {
    for (SyncedData& record : SyncedData::Decode(message)) {
        if (record.sceneName == scene && seats.contains(player))
            seats[player].input = std::move(record.inputData);
    }
}

bool Ticker::Begin(int64_t now) {
    auto isHere = [](auto& seat) { return seat.second.isHere; };
    auto isAwaited = [](auto& seat) { return seat.second.isHere && !seat.second.isReady; };
    if (startTime || std::ranges::none_of(seats, isHere) || std::ranges::any_of(seats, isAwaited))
        return false;
    startTime = now;
    return true;
}

std::optional<Bytes> Ticker::Next(int64_t now) {
    if (!startTime || *startTime + int64_t{tick} * tickLength > now) return {};
    int32_t here = 0, bit = 1;
    for (auto& [player, seat] : seats) {
        if (seat.isHere) here |= bit;
        bit <<= 1;
    }
    Bytes records;
    for (auto& [player, seat] : seats) {
        SyncedData record(static_cast<uint8_t>(player), tick, scene);
        record.inputData = std::exchange(seat.input, {});
        record.inputData.ownerID = static_cast<uint8_t>(player);
        record.activePlayer = here;
        record.Encode(records);
    }
    tick++;
    return records;
}

}  // namespace vobrk
