#pragma once
#include <map>
#include <string>
#include <string_view>

namespace vobrk {

struct PropertyConfigRow;

// The heroes, by the index that accounts use.
struct Heroes {
    static const std::map<int, std::string> characterIndexConfigDic;
    static const std::map<std::string, int, std::less<>> characterNameIndexDic;

    // A hero's numbers at a level. Below level 1 they are those with which the hero begins. Null if there is
    // no such level.
    static const PropertyConfigRow* GetPropertyConfig(int characterIndex, int roleLevel);
    // Splits a key of PropertyConfig into hero and level: "Bowman3" is hero 1 at level 3. Both are -1 if it
    // is no hero.
    static void GetCharacterIndexAndLevel(std::string_view configStr, int& characterIndex, int& roleLevel);
};

}  // namespace vobrk
