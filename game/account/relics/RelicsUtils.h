#pragma once
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "game/config/tables/Relics.h"

namespace vobrk {

// What screens and reports ask about the account's relics.
class RelicsUtils {
public:
    // In the order of the tables.
    static std::map<int, std::vector<const RelicsPoolConfig::Row*>> ParentPoolDic();
    static std::map<int, std::vector<const RelicsConfig::Row*>> RelicsTypeDic();

    // How many are complete, and how many there are.
    static std::pair<int, int> GetRelicsPoolCollectProgress(int parentPoolID);
    static std::pair<int, int> GetRelicsTypeCollectProgress(int relicsTypeConfig);

    static bool IsRelicsComplete(const std::string& relicsID);
    static bool IsRelicsCanComplete(const std::string& relicsID);

    struct Attribute {
        std::string text;
        float value;  // 0: has no effect yet
        int suffix;   // as in RelicsConfig.PropertySuffix
    };
    static Attribute GetRelicsAttrInfo(const std::string& relicsID);
    static std::string GetEffectStr(const RelicsConfig::Row& row, float value);

    struct SetAttribute {
        int value, suffix, effectType;
    };
    // What a set gives as far as it is complete, by the text that introduces it.
    static std::map<std::string, SetAttribute> GetRelicsSetAttrInfo(const std::string& relicsSetID);

    static float GetTotalRelicsGrade();
};

}  // namespace vobrk
