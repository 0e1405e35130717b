#pragma once
#include <map>
#include <string>
#include <vector>

#include "game/config/CardPackageLevelData.h"

namespace vobrk {

// Data about cards that needs several tables or is asked for often. It is computed once after loading. Also
// the digest of all tables.
class ConfigHelper {
public:
    // Computes all of it from the tables in use. Throws if a card package is listed twice, or if an extra
    // card counts as two cards.
    static void Init();
    // Does the same after rows have taken the values of others. Things may then be listed twice, and the
    // first one counts.
    static void Refresh();

    // The combos that a card is part of, in the order of their table.
    static const std::vector<const CardComboConfig::Row*>& GetCardComboRowList(const std::string& cardId);
    // The other cards that are part of a combo with this one.
    static const std::vector<std::string>& CardComboAll(const std::string& cardId);

    // The card as which an extra card counts; null for other cards.
    static const CardConfig::Row* IsExtraCard(const std::string& cardId);
    // The collection's row for a card, or for the card as which it counts.
    static const NewCardPackageConfig::Row* GetOriginCardPackage(const std::string& cardId);

    // The card packages that all players have, by their ids.
    static const std::map<std::string, CardPackageLevelData>& CardPackageLevelDataList();

    // The SHA-1 digest of a text, and one digest for all tables. Clients and servers compare it.
    static std::string Get(std::string_view str);
    static std::string GetAllConfigName();
};

}  // namespace vobrk
