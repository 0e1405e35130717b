#include "game/core/Probability.h"

#include "game/core/Conversions.h"

namespace vobrk::Utils {

namespace {

int SumOf(const std::vector<int>& weights, size_t first = 0) {
    int sum = 0;
    for (size_t i = first; i < weights.size(); i++) {
        if (weights[i] != ExcludedProbability) sum += weights[i];
    }
    return sum;
}

// -1 when the roll passes all.
int Find(const std::vector<int>& weights, int roll) {
    for (size_t i = 0; i < weights.size(); i++) {
        if (weights[i] == ExcludedProbability) continue;
        if (roll < weights[i]) return static_cast<int>(i);
        roll -= weights[i];
    }
    return -1;
}

// Each round draws, even when nothing is left to pick: the stream must move on by as much everywhere.
void PickDifferent(int rounds, int total, std::vector<int> weights, std::vector<int>& picked,
                   const RangeFunction& range) {
    for (int i = 0; i < rounds; i++) {
        const int index = Find(weights, range(0, total));
        if (index < 0) continue;
        picked.push_back(index);
        total -= weights[index];
        weights[index] = ExcludedProbability;
    }
}

}  // namespace

int CalculateProbability(const std::vector<int>& probabilityArray, int maxProbability,
                         const RangeFunction& rangeFunc) {
    if (maxProbability == -1) maxProbability = SumOf(probabilityArray);
    return std::max(Find(probabilityArray, rangeFunc(0, maxProbability)), 0);
}

void CalculateProbability(const std::vector<int>& probabilityArray, int surelyNum,
                          std::vector<int>& resultList, int maxProbability, const RangeFunction& rangeFunc) {
    resultList.clear();
    if (maxProbability == -1) maxProbability = SumOf(probabilityArray);
    if (surelyNum != 0)
        return PickDifferent(surelyNum, maxProbability, probabilityArray, resultList, rangeFunc);
    for (size_t i = 0; i < probabilityArray.size(); i++) {
        if (rangeFunc(0, maxProbability) < probabilityArray[i]) resultList.push_back(static_cast<int>(i));
    }
}

void SurelyRandom(int surelyNum, int randomMaxNum, const std::vector<int>& probability,
                  std::vector<int>& indexList, RandomSeedType seedType) {
    PickDifferent(surelyNum, randomMaxNum, probability, indexList,
                  [seedType](int min, int max) { return LvRandom::Range(min, max, seedType); });
}

int DreamCalculateProbability(const std::vector<int>& probabilityArray, int maxProbability) {
    if (maxProbability == -1) maxProbability = SumOf(probabilityArray, 1);
    const int count = static_cast<int>(probabilityArray.size());
    const int roll = LvRandom::Range(0, maxProbability, RandomSeedType::BottleRandomCard);
    const int index = LvRandom::Range(1, count, RandomSeedType::BottleRandomCard);
    return index < count && roll < probabilityArray[index] ? index : 0;
}

LvVector2 GetRandomOffset(int randomRadius) {
    if (randomRadius <= 0) return LvVector2::zero;
    const int angle = LvRandom::RangeNormal(0, 361);
    const FP distance = ToMilliFP(LvRandom::RangeNormal(0, randomRadius + 1));
    return LvVector2::RotateByOrigin({distance, 0}, angle);
}

}  // namespace vobrk::Utils
