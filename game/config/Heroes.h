#pragma once
#include <map>
#include <string>

namespace vobrk {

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
};

}  // namespace vobrk
