#pragma once
#include <string>

namespace vobrk {

// A hero's talent level and experience, and what a run adds to them.
class TalentLevelData {
public:
    int level = 0;
    int experience = 0;      // within the level
    int needExperience = 0;  // for the next level; -1: there is none
    int addExperience = 0;   // since the last call of Set

    void Set(int newLevel, int newExperience);
    int AddExperience(int amount);  // returns what is left over at the highest level

    bool CanAddExperience() const { return needExperience >= 0; }
    std::string GetExp() const;
    std::string GetAddExp() const;
    float GetSliderValue() const;

private:
    void SetNeedExperience();
};

}  // namespace vobrk
