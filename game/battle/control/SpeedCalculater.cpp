#include "game/battle/control/SpeedCalculater.h"

#include <algorithm>
#include <stdexcept>

#include "engine/base/Protocol16.h"
#include "game/battle/control/PredictionManager.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

FP SpeedCalculater::time() const { return LockvaneManager::Time(); }
FP RendererSpeedCalculater::time() const { return PredictionManager::Instance()->time; }

SpeedCalculater::SpeedData* SpeedCalculater::Find(int index) {
    auto found = std::ranges::find(speedDataDic, index, &SpeedData::id);
    return found == speedDataDic.end() ? nullptr : &*found;
}

int SpeedCalculater::AddSpeed(const LvVector2& speed, int index, FP decayTime) {
    SpeedData* data = Find(index);
    if (!data) data = &speedDataDic.emplace_back();
    *data = {index, speed, time() + LockvaneManager::DeltaTime(), decayTime};
    return index;
}

int SpeedCalculater::AddSpeed(const LvVector2& speed, FP decayTime) {
    // The same again in one tick, as from the pellets of a shot, makes the entry stronger.
    const bool isSame = speed == lastAddSpeed && decayTime == lastDecayTime && lastAddSpeedTime == time();
    if (SpeedData* last = isSame ? Find(indexNum - 1) : nullptr) {
        last->speed += speed;
        return last->id;
    }
    lastAddSpeed = speed;
    lastDecayTime = decayTime;
    lastAddSpeedTime = time();
    return AddSpeed(speed, indexNum++, decayTime);
}

void SpeedCalculater::RemoveSpeed(int index) {
    if (index > reserveIndex) {
        std::erase_if(speedDataDic, [&](const SpeedData& data) { return data.id == index; });
    } else if (SpeedData* data = Find(index)) {
        data->startDecayTime = data->decayTime = 0;
    }
}

void SpeedCalculater::RemoveOtherSpeed() {
    std::erase_if(speedDataDic, [](const SpeedData& data) { return data.id > reserveIndex; });
}

void SpeedCalculater::ClearAllSpeed() {
    RemoveOtherSpeed();
    for (SpeedData& data : speedDataDic) data.startDecayTime = data.decayTime = 0;
}

LvVector2 SpeedCalculater::Calculate(const SpeedData& data, FP& amount) const {
    amount = 0;
    if (data.startDecayTime > time()) return data.speed;
    amount = data.decayTime == 0 ? FP::One : (time() - data.startDecayTime) / data.decayTime;
    return LvVector2::Lerp(data.speed, LvVector2::zero, amount);
}

LvVector2 SpeedCalculater::Update() {
    LvVector2 velocity;
    std::erase_if(speedDataDic, [&](const SpeedData& data) {
        FP amount;
        velocity += Calculate(data, amount);
        return amount >= 1 && (data.id < 0 || data.id > reserveIndex);
    });
    return velocity;
}

bool SpeedCalculater::HasFaded() const {
    return std::ranges::all_of(speedDataDic, [this](const SpeedData& data) {
        FP amount;
        Calculate(data, amount);
        return amount >= 1;
    });
}

void SpeedCalculater::Serialize(StreamBuffer& buffer) const {
    Protocol16::SerializeInteger(buffer, static_cast<int32_t>(speedDataDic.size()));
    for (const SpeedData& data : speedDataDic) {
        Protocol16::SerializeInteger(buffer, data.id);
        for (FP value : {data.speed.x, data.speed.y, data.startDecayTime, data.decayTime}) {
            Protocol16::SerializeLong(buffer, value.RawValue());
        }
    }
    Protocol16::SerializeInteger(buffer, indexNum);
}

void SpeedCalculater::Deserialize(StreamBuffer& buffer) {
    constexpr int SizeOfEntry = 36;
    constexpr FP Fastest = 10'000;  // its square is still a valid number
    auto readFP = [&] { return FP::FromRaw(Protocol16::DeserializeLong(buffer)); };

    const int count = Protocol16::DeserializeInteger(buffer);
    if (count < 0 || count > buffer.Left() / SizeOfEntry) throw std::invalid_argument("speeds are cut");
    SpeedCalculater read;
    FP sum;
    for (int i = 0; i < count; i++) {
        const int id = Protocol16::DeserializeInteger(buffer);
        SpeedData* data = read.Find(id);
        if (!data) data = &read.speedDataDic.emplace_back();
        data->id = id;
        data->speed.x = readFP();
        data->speed.y = readFP();
        for (FP part : {data->speed.x, data->speed.y}) {
            if (part < -Fastest || part > Fastest) throw std::invalid_argument("nothing is so fast");
            sum += FP::FastAbs(part);
        }
        data->startDecayTime = readFP();
        data->decayTime = readFP();
    }
    read.indexNum = Protocol16::DeserializeInteger(buffer);
    if (buffer.IsCut()) throw std::invalid_argument("speeds are cut");
    if (sum > Fastest) throw std::invalid_argument("nothing is so fast");
    speedDataDic = std::move(read.speedDataDic);
    indexNum = read.indexNum;
}

void SpeedCalculater::SerializeForPrediction(StreamBuffer& buffer) const {
    Protocol16::SerializeLong(buffer, time().RawValue());
    Serialize(buffer);
}

void SpeedCalculater::DeserializeForPrediction(StreamBuffer& buffer) {
    const FP senderTime = FP::FromRaw(Protocol16::DeserializeLong(buffer));
    Deserialize(buffer);
    for (SpeedData& data : speedDataDic) data.startDecayTime += time() - senderTime;
}

void SpeedCalculater::SetValueBy(const SpeedCalculater& other) {
    indexNum = other.indexNum;
    speedDataDic = other.speedDataDic;
    for (SpeedData& data : speedDataDic) data.startDecayTime += time() - other.time();
}

}  // namespace vobrk
