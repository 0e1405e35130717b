#pragma once
#include "game/lockstep/InputData.h"

namespace vobrk {

// With this, lockstep components write the local player's input, and read the input of the player whose turn
// it is.
//
// A zero is stored as another value, so that it can be told from a key that was never
// written: such a key reads as 255, the largest int, or FP::MaxValue.
class LockvaneInput {
public:
    // Set only while hooks run that may use them.
    static inline InputData* currentInputData = nullptr;
    static inline const InputData* currentSimulationData = nullptr;

    // These do nothing except while the local player's input is collected.
    static void SetString(uint8_t key, std::string_view value);
    static void SetByteArray(uint8_t key, Bytes value);
    static void SetByte(uint8_t key, uint8_t value);
    static void SetBool(uint8_t key, bool value);
    static void SetInt(uint8_t key, int32_t value);
    static void SetFP(uint8_t key, FP value);
    static void SetLvVector2(uint8_t key, const LvVector2& value);

    static std::string GetString(uint8_t key);
    static Bytes GetByteArray(uint8_t key);
    static uint8_t GetByte(uint8_t key);
    static uint8_t GetBool(uint8_t key);  // 0: not written, 1: false, 2: true
    static int32_t GetInt(uint8_t key);
    static FP GetFP(uint8_t key);
    static LvVector2 GetLvVector2(uint8_t key);

private:
    static const InputData* Simulated();
};

}  // namespace vobrk
