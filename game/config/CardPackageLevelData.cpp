#include "game/config/CardPackageLevelData.h"

#include "engine/base/BaseTypeTranslate.h"

namespace vobrk {

CardPackageLevelData::CardData::CardData(const std::string& cardConfig)
    : baseCardId(cardConfig.substr(0, cardConfig.find_last_not_of("0123456789") + 1)),
      cardRow(CardConfig::Instance->Get(cardConfig)) {
    if (baseCardId != cardConfig) level = BaseTypeTranslate::ToInt(cardConfig.substr(baseCardId.size()));
}

CardPackageLevelData::CardPackageLevelData(const std::string& cardPackageConfig)
    : cardPackageId(cardPackageConfig),
      baseCardPackageRow(CardPackageConfig::Instance->Get(cardPackageConfig)) {
    while (const CardPackageConfig::Row* row = GetRow(int(cardListList.size()))) {
        std::vector<CardData> cards;
        auto add = [&](const CardPackageConfig::Row* package) {
            for (const std::string& card : package->CardConfig) cards.emplace_back(card);
        };
        add(row);
        for (const std::string& package : row->SpecialCharacterConfig) {
            if (!package.empty()) add(CardPackageConfig::Instance->Get(package));
        }
        for (auto& earlier : cardListList) {
            if (earlier.size() < cards.size()) earlier.resize(cards.size());
        }
        cardListList.push_back(std::move(cards));
        moneyTypeList.push_back(row->MoneyType);
        moneyNumList.push_back(row->MoneyNum);
    }
}

const CardPackageConfig::Row* CardPackageLevelData::GetRow(int level) const {
    return CardPackageConfig::Instance->TryGet(level == 0 ? cardPackageId
                                                          : cardPackageId + std::to_string(level));
}

}  // namespace vobrk
