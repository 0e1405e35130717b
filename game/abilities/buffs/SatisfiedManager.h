#pragma once
#include <optional>
#include <vector>

#include "game/battle/entity/BuffEffects.h"

namespace vobrk {

class BaseBuffSkill;
struct SatisfiedConfigRow;

// Gives an entity buffs while some of its numbers meet the conditions of a row of SatisfiedConfig. The row
// also says how many times it gets them.
class SatisfiedManager {
public:
    SatisfiedManager(const SatisfiedConfigRow& row, PropertyHolder& holder, const BaseBuffSkill& buffSkill);

    void RefreshSatisfied(CheckType checkType);  // this number has changed
    void Delete();                               // ends all buffs that it gave

private:
    // A number of the entity, and what it is compared with.
    struct Condition {
        CheckType type;
        int compareType;
        int num;
        int from = 0;  // only what is above this counts
        int satisfiedNum = 0;
        std::optional<int> oldSatisfiedNum;
    };

    bool Refresh(Condition& condition, CheckType checkType) const;
    int GetNum(CheckType type) const;
    int Compare(const Condition& condition, int value) const;
    int GetCurSatisfiedNum() const;
    void RefreshBuffSkill();

    const SatisfiedConfigRow& row;
    PropertyHolder& holder;
    const BaseBuffSkill& buffSkill;
    std::vector<Condition> satisfiedList;
    std::optional<Condition> everySatisfied;  // how many times; none: once
    int satisfiedNum = 0;
    std::vector<int> addBuffSkillList;  // handles; -1 beyond the row's limit
    bool isRefreshing = false;
};

}  // namespace vobrk
