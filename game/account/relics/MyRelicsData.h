#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/config/RelicPrices.h"
#include "game/protocol/messages/RelicMessages.h"

namespace vobrk {

struct RelicsConfigRow;

// A relic of the account. There is one for each that the tables have; those not owned are not complete.
class MyRelicsData : public S2C_RelicsData {
public:
    using Dic = std::map<std::string, MyRelicsData, std::less<>>;

    explicit MyRelicsData(const RelicsConfigRow& row);

    const RelicsConfigRow* relicsRow;
    bool complete = false;

    // At each login: makes all records the first time, and fills them in with what the server says.
    static void GetDataDic(Dic& dataDic, const std::vector<S2C_RelicsData>& relicsDatas);
    void Update(const S2C_RelicsData& relicsData);  // the server has raised it
    void Grant();                                   // it came as a reward

    int Pieces() const;
    int ConditionNum() const;  // how far its condition is met
    bool HasCondition() const;

    bool CanComplete() const;
    bool CanEnhance() const;  // to the next level
    bool CanUpStar() const;
    bool CanLevelUp() const { return CanEnhance() || CanUpStar(); }
    bool CanCompleteOrLevelUp() const { return CanComplete() || CanUpStar(); }
    bool RelicsSetRed() const;  // one of its set can be completed

    // What it gives, or would at another level and star: the same numbers as in a fight.
    float GetRelicsValue() const { return ValueAt(level, star); }
    float ValueAt(int atLevel, int atStar) const;
    float ValueOfOne(int atStar) const;  // each time that its condition is met
    int LimitAt(int atLevel) const;      // how often that counts

    // What can pay for its awaking besides its own pieces: spare pieces of all relics of its rarity that have
    // enough stars.
    RelicPrices::Costs PiecesToAwake() const;

    static std::vector<S2C_RelicsData> Complete(const Dic& dataDic);
    // What a run reads of this relic, and of all complete ones (RelicStrength.h).
    std::string ToString() const;
    static std::vector<std::string> ToStringArray(const Dic& dataDic);

private:
    void Reset();
    void ReportSet(int leastStar, const char* stage) const;
};

}  // namespace vobrk
