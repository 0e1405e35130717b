#include "game/config/Heroes.h"

#include "engine/base/BaseTypeTranslate.h"
#include "game/config/tables/Properties.h"

namespace vobrk {

const std::map<int, std::string> Heroes::characterIndexConfigDic{
    {0, "BloodMage"}, {1, "Bowman"},       {2, "Scat"},    {3, "Old"},
    {4, "Bubble"},    {5, "CommanderLin"}, {6, "Lillian"}, {7, "Lilu"}};

const std::map<std::string, int, std::less<>> Heroes::characterNameIndexDic = [] {
    std::map<std::string, int, std::less<>> indices;
    for (auto& [index, name] : characterIndexConfigDic) indices[name] = index;
    return indices;
}();

const PropertyConfigRow* Heroes::GetPropertyConfig(int characterIndex, int roleLevel) {
    const std::string& name = characterIndexConfigDic.at(characterIndex);
    return roleLevel < 1 ? PropertyConfig::Instance->Get(name)
                         : PropertyConfig::Instance->TryGet(name + std::to_string(roleLevel));
}

void Heroes::GetCharacterIndexAndLevel(std::string_view configStr, int& characterIndex, int& roleLevel) {
    characterIndex = roleLevel = -1;
    for (auto& [index, name] : characterIndexConfigDic) {
        if (configStr.find(name) == configStr.npos) continue;
        std::string rest(configStr);
        for (size_t at; (at = rest.find(name)) != rest.npos;) rest.erase(at, name.size());
        characterIndex = index;
        roleLevel = rest.empty() ? 0 : BaseTypeTranslate::ToInt(rest);
        return;
    }
}

}  // namespace vobrk
