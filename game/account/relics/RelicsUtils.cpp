#include "game/account/relics/RelicsUtils.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/run/loadouts/RelicStrength.h"

namespace vobrk {

const MyRelicsData::Dic& RelicsUtils::All() {
    MyRelicsData::Dic& relics = UserDataManager::Instance()->relicsDataDic;
    if (relics.empty()) MyRelicsData::GetDataDic(relics, {});
    return relics;
}

std::map<int, std::vector<const RelicsPoolConfig::Row*>> RelicsUtils::ParentPoolDic() {
    std::map<int, std::vector<const RelicsPoolConfig::Row*>> pools;
    for (const auto& row : RelicsPoolConfig::Instance->rowList()) pools[row.ParentPool].push_back(&row);
    return pools;
}

std::map<int, std::vector<const RelicsConfig::Row*>> RelicsUtils::RelicsTypeDic() {
    std::map<int, std::vector<const RelicsConfig::Row*>> types;
    for (const auto& row : RelicsConfig::Instance->rowList()) types[row.RelicsTypeConfig].push_back(&row);
    return types;
}

std::pair<int, int> RelicsUtils::GetRelicsPoolCollectProgress(int parentPoolID) {
    std::vector<std::string> relics;
    for (const auto& row : RelicsPoolConfig::Instance->rowList()) {
        for (const std::string& id :
             row.ParentPool == parentPoolID ? row.Config : std::vector<std::string>()) {
            if (!id.empty() && !std::ranges::count(relics, id)) relics.push_back(id);
        }
    }
    return {static_cast<int>(std::ranges::count_if(relics, IsRelicsComplete)),
            static_cast<int>(relics.size())};
}

std::pair<int, int> RelicsUtils::GetRelicsTypeCollectProgress(int relicsTypeConfig) {
    std::pair<int, int> progress;
    for (const auto& row : RelicsConfig::Instance->rowList()) {
        if (row.RelicsTypeConfig != relicsTypeConfig) continue;
        progress.first += IsRelicsComplete(row.RelicsID);
        progress.second++;
    }
    return progress;
}

bool RelicsUtils::IsRelicsComplete(const std::string& relicsID) {
    auto relic = All().find(relicsID);
    return relic != All().end() && relic->second.complete;
}

bool RelicsUtils::IsRelicsCanComplete(const std::string& relicsID) {
    auto relic = All().find(relicsID);
    return relic != All().end() && relic->second.CanComplete();
}

RelicsUtils::Attribute RelicsUtils::GetRelicsAttrInfo(const std::string& relicsID) {
    const MyRelicsData& relic = All().at(relicsID);
    const RelicsConfig::Row& row = *relic.relicsRow;
    return {row.Translate(row.Introduction_TxLocalize), relic.complete ? relic.GetRelicsValue() : 0,
            row.PropertySuffix};
}

std::map<std::string, RelicsUtils::SetAttribute> RelicsUtils::GetRelicsSetAttrInfo(
    const std::string& relicsSetID) {
    const auto& set = *RelicsSetConfig::Instance->Get(relicsSetID);
    int lowestStar = 6;  // of all; below 0: one is missing
    for (const std::string& id : set.RelicsID) {
        lowestStar = std::min(lowestStar, IsRelicsComplete(id) ? All().at(id).star : -1);
    }
    std::map<std::string, SetAttribute> attributes;
    for (size_t i = 0; i < set.PropertyUnlockCondition.size(); i++) {
        const int condition = set.PropertyUnlockCondition[i];
        const bool isUnlocked = (condition == 1 && lowestStar >= 0) || (condition == 2 && lowestStar > 2) ||
                                (condition == 3 && lowestStar == 6);
        if (!isUnlocked) continue;
        const std::string text = set.Translate(set.PropertyIntroduction_TxLocalize.at(i));
        auto [attribute, isNew] = attributes.try_emplace(text, set.Value.at(i), set.PropertySuffix.at(i),
                                                         set.RelicsEffectType.at(i));
        if (!isNew) attribute->second.value += set.Value.at(i);
    }
    return attributes;
}

float RelicsUtils::GetTotalRelicsGrade() {
    return RelicStrength::ScoreOf(MyRelicsData::Complete(All()),
                                  UserDataManager::Instance()->relicConditionDic);
}

}  // namespace vobrk
