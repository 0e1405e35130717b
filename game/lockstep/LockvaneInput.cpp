#include "game/lockstep/LockvaneInput.h"

#include <limits>

#include "engine/base/Log.h"

namespace vobrk {

namespace {

constexpr uint8_t noByte = 255;
constexpr int32_t noInt = std::numeric_limits<int32_t>::max();

// For reading. A zero was written as `none` and is read as zero again. A missing key, which the record
// returns as zero, is read as `none`.
template <class T>
T SwapZero(const T& value, const T& none) {
    if (value == T{}) return none;
    return value == none ? T{} : value;
}

LvVector2 NoVector() { return {FP::MaxValue, FP::MaxValue}; }

}  // namespace

void LockvaneInput::SetString(uint8_t key, std::string_view value) {
    if (currentInputData) currentInputData->AddString(key, value);
}
void LockvaneInput::SetByteArray(uint8_t key, Bytes value) {
    if (currentInputData) currentInputData->AddByteArray(key, std::move(value));
}
void LockvaneInput::SetByte(uint8_t key, uint8_t value) {
    if (currentInputData) currentInputData->AddByte(key, value == 0 ? noByte : value);
}
void LockvaneInput::SetBool(uint8_t key, bool value) {
    if (currentInputData) currentInputData->AddByte(key, value ? 2 : 1);
}
void LockvaneInput::SetInt(uint8_t key, int32_t value) {
    if (currentInputData) currentInputData->AddInt(key, value == 0 ? noInt : value);
}
void LockvaneInput::SetFP(uint8_t key, FP value) {
    if (currentInputData) currentInputData->AddFP(key, value == FP::Zero ? FP::MaxValue : value);
}
void LockvaneInput::SetLvVector2(uint8_t key, const LvVector2& value) {
    if (currentInputData) currentInputData->AddLvVector2(key, value == LvVector2{} ? NoVector() : value);
}

const InputData* LockvaneInput::Simulated() {
    if (!currentSimulationData) {
        Log::Warning("You can't access an input in a LockvaneBehaviour that has no player owner.");
    }
    return currentSimulationData;
}

std::string LockvaneInput::GetString(uint8_t key) {
    const InputData* data = Simulated();
    return data ? data->GetString(key) : std::string();
}
Bytes LockvaneInput::GetByteArray(uint8_t key) {
    const InputData* data = Simulated();
    return data ? data->GetByteArray(key) : Bytes();
}
uint8_t LockvaneInput::GetByte(uint8_t key) {
    const InputData* data = Simulated();
    return data ? SwapZero(data->GetByte(key), noByte) : 0;
}
uint8_t LockvaneInput::GetBool(uint8_t key) {
    const InputData* data = Simulated();
    return data ? data->GetByte(key) : 1;
}
int32_t LockvaneInput::GetInt(uint8_t key) {
    const InputData* data = Simulated();
    return data ? SwapZero(data->GetInt(key), noInt) : 0;
}
FP LockvaneInput::GetFP(uint8_t key) {
    const InputData* data = Simulated();
    return data ? SwapZero(data->GetFP(key), FP(FP::MaxValue)) : FP::Zero;
}
LvVector2 LockvaneInput::GetLvVector2(uint8_t key) {
    const InputData* data = Simulated();
    return data ? SwapZero(data->GetLvVector2(key), NoVector()) : NoVector();
}

}  // namespace vobrk
