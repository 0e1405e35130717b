#pragma once
#include <map>
#include <string>
#include <string_view>

namespace vobrk {

struct PropertyConfigRow;

// The heroes, by the index that their records have.
struct Heroes {
    static inline const std::map<int, std::string> characterIndexConfigDic{
        {0, "BloodMage"}, {1, "Bowman"},       {2, "Scat"},    {3, "Old"},
        {4, "Bubble"},    {5, "CommanderLin"}, {6, "Lillian"}, {7, "Lilu"}};
    static inline const std::map<std::string, int, std::less<>> characterNameIndexDic = [] {
        std::map<std::string, int, std::less<>> indices;
        for (auto& [index, name] : characterIndexConfigDic) indices[name] = index;
        return indices;
    }();

    // A hero's numbers at a level, below 1 those that it begins with. None: there is no such level.
    static const PropertyConfigRow* GetPropertyConfig(int characterIndex, int roleLevel);
    // Whom a key of that table means: "Bowman3" is 1 at level 3. Both are -1 where it is no hero.
    static void GetCharacterIndexAndLevel(std::string_view configStr, int& characterIndex, int& roleLevel);
};

}  // namespace vobrk
