#pragma once
#include <string>
#include <vector>

#include "game/config/tables/Cards.h"

namespace vobrk {

// One card package over all its levels.
class CardPackageLevelData {
public:
    struct CardData {
        CardData() = default;
        explicit CardData(const std::string& cardConfig);

        std::string baseCardId;  // without the digits at its end, which are the level
        int level = 0;
        const CardConfig::Row* cardRow = nullptr;
    };

    explicit CardPackageLevelData(const std::string& cardPackageConfig);

    // Null after the last level.
    const CardPackageConfig::Row* GetRow(int level) const;
    bool IsMaxLevel(int level) const { return level + 1 >= int(moneyNumList.size()); }

    std::string cardPackageId;
    const CardPackageConfig::Row* baseCardPackageRow;
    // The cards of each level. If a later level has more cards, earlier ones have empty places for these at
    // the end.
    std::vector<std::vector<CardData>> cardListList;
    std::vector<int> moneyTypeList, moneyNumList;
};

}  // namespace vobrk
