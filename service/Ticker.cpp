#include "service/Ticker.h"

#include <algorithm>

#include "game/lockstep/LockstepNotices.h"

namespace vobrk {

namespace {

constexpr int64_t longestSilence = 5'000;
constexpr int64_t longestDecision = 10'000;  // until the leader's decision arrives here
constexpr size_t longestInput = 1000;

}  // namespace

Ticker::Ticker(std::string scene, int tickLength, int32_t number, int64_t longestLead)
    : scene(std::move(scene)), tickLength(tickLength), longestLead(longestLead), log(number) {}

void Ticker::SetHere(int player, bool isHere) {
    if (!startTime || seats.contains(player)) seats[player].isHere = isHere;
}

bool Ticker::IsSilent(int player) const { return IsMissing(player) && Ready(player); }

bool Ticker::IsMissing(int player) const {
    auto seat = seats.find(player);
    return startTime && seat != seats.end() && seat->second.countedUntil <= now;
}

bool Ticker::TakeReady(int player, const Bytes& message) {
    const SyncedInfo info = SyncedInfo::Decode(message);
    if (info.sceneName != scene || info.playerId != player || !seats.contains(player)) return false;
    seats[player].ready = message;
    return true;
}

const Bytes* Ticker::Ready(int player) const {
    auto seat = seats.find(player);
    return seat == seats.end() || seat->second.ready.empty() ? nullptr : &seat->second.ready;
}

void Ticker::TakeInput(int player, const Bytes& message) {
    if (message.size() > longestInput) return;
    for (SyncedData& record : SyncedData::Decode(message)) {
        if (record.sceneName != scene || !seats.contains(player)) continue;
        seats[player].input = std::move(record.inputData);
        seats[player].countedUntil = now + longestSilence;
    }
}

bool Ticker::HasLed(int player) const {
    auto seat = seats.find(player);
    return seat != seats.end() && seat->second.ledAt > now - longestDecision;
}

bool Ticker::Begin(int64_t time) {
    now = time;
    if (startTime) return false;
    bool isAnybodyReady = false, isAwaited = false;
    for (auto& [player, seat] : seats) {
        isAnybodyReady |= seat.isHere && !seat.ready.empty();
        isAwaited |= seat.isHere && seat.isAwaited && seat.ready.empty();
    }
    if (!isAnybodyReady) return false;
    if (!waitsSince) waitsSince = now;
    if (isAwaited && now - *waitsSince < longestLead) return false;
    startTime = now;
    for (auto& [player, seat] : seats) {
        if (!seat.ready.empty()) seat.countedUntil = now + longestSilence;
    }
    return true;
}

bool Ticker::Next(int64_t time) {
    now = time;
    if (!startTime || *startTime + int64_t{log.Count()} * tickLength > now) return false;
    int32_t playing = 0, bit = 1;
    for (auto& [player, seat] : seats) {
        if (seat.isHere && now < seat.countedUntil) {
            if (playing == 0) seat.ledAt = now;
            playing |= bit;
        }
        bit <<= 1;
    }
    Bytes records;
    for (auto& [player, seat] : seats) {
        SyncedData record(static_cast<uint8_t>(player), log.Count(), scene);
        record.inputData = std::exchange(seat.input, {});
        record.inputData.ownerID = static_cast<uint8_t>(player);
        record.activePlayer = playing;
        record.Encode(records);
    }
    log.Add(std::move(records));
    return true;
}

}  // namespace vobrk
