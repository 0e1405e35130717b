#pragma once
#include <map>
#include <memory>
#include <vector>

#include "engine/base/Kept.h"
#include "game/battle/objects/CloneData.h"
#include "game/level/spawn/BaseBornItem.h"

namespace vobrk {

class CheckObjDestroy;
struct BigAIBornConfigRow;
struct BigAIBornItemConfigRow;

// The rounds of a dream. Its panel counts them on, its spawner counts their monsters.
struct DreamWaves {
    int DreamRounds = 1;
    int NewDreamMonsterNum = 0;
    bool IsAddRounds = true;  // the next one takes another entry
    bool IsStopBorn = false;
};
inline Kept<DreamWaves> dreamWaves{Lifetime::Scene};

// Waves of monsters, as its row of BigAIBornConfig has them. Its children are the places; their names are
// numbers, by which the rows of the waves mean them.
class BigAIBornItem : public BaseBornItem {
public:
    ~BigAIBornItem();
    void OnSyncedStart() override;

protected:
    void Awake() override;
    void Start() override;
    void OnBornTime() override;
    void Born() override;

private:
    enum LifeType { Timed, OnClear, Rounds, Dream };

    // Monsters of one entry of a wave's row. What makes more of them when these die outlives the spawner.
    struct Entry {
        const BigAIBornItemConfigRow* row;
        size_t index;
        uint32_t area;
        LvVector2 size;
        std::function<void(SceneObject&)> aim;
        std::function<void(IListenDestroy&)> tell;

        SceneObject* Make(const LvVector2& place, CheckNumLimitHelper* limit, int moreNum) const;
        std::vector<LvVector2> PlacesAround(const LvVector2& place, int count) const;
    };

    const std::string& Draw(bool isFirst);
    void DrawRounds();
    void BornRound();
    void BornDream();
    void BornEntries(const std::string& itemId, bool isBoss);
    bool CountDream(bool isBoss);  // false: this round has all its monsters
    std::vector<LvVector2> Places(const Entry& entry, int count) const;
    int CountOf(const BigAIBornItemConfigRow& itemRow, size_t index) const;
    FP BossPause(int divisor) const;
    void OnAllDestroy();

    const BigAIBornConfigRow* row = nullptr;
    const BigAIBornConfigRow* rowBig =
        nullptr;  // as the level names it; its pauses hold, whatever replaces it
    std::map<int, std::vector<LvVector2>> posDic;
    std::map<int, uint32_t> posAreaDic;
    std::vector<CheckNumLimitHelper> checkNumLimitHelperList;  // by entry
    std::unique_ptr<CheckObjDestroy> checkObjDestroy;          // of the wave that must be cleared

    int BornRounds = 0, curBornTime = 0, curGroupRounds = 0;
    int firstTimeIndex = 0;
    std::vector<int> randomIndexList;  // drawn already
    std::vector<int> roundIndexList;   // the entry of each round
    int roundBornIndex = 0, curBorn = 0;
};

}  // namespace vobrk
