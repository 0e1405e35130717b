#include "game/account/PlayerNewCardPackageData.h"

#include <algorithm>
#include <tuple>

#include "engine/base/Log.h"
#include "game/account/money/Money.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Settings.h"
#include "game/core/EventName.h"
#include "game/core/Raise.h"

namespace vobrk {

namespace {

const NewCardPackageConfig::Row& PackageRow(std::string_view id) {
    return *NewCardPackageConfig::Instance->Get(id);
}
const CardConfig::Row& CardRow(std::string_view id) { return *CardConfig::Instance->Get(id); }

// Stable, so that every start of the game shows the same order.
template <class Key>
void SortBy(std::vector<std::string>& cards, Key key) {
    std::ranges::stable_sort(cards, {}, key);
}

void TellPanels() { Raise(EventName::UserDataEvent::OnNewPackageAllPanelUpdate); }

}  // namespace

int PlayerNewCardPackageData::MaxPageCardNum() {
    return BaseSettingConfig::Instance->Get("NormalNewCardPackageCardNum")->Value1;
}

void PlayerNewCardPackageData::SetProtocol(const std::vector<NewCardData>& cards,
                                           const std::vector<NewCardPageData>& pages) {
    playerCardDic.clear();
    allPlayerHaveCardList.clear();
    for (const NewCardData& card : cards) {
        const std::string& id = card.newCardPackageConfig;
        if (!NewCardPackageConfig::Instance->ContainsKey(id) || !CardConfig::Instance->ContainsKey(id)) {
            Log::Error("card {0} is in no table", id);
            continue;
        }
        if (playerCardDic.insert_or_assign(id, card.level).second) allPlayerHaveCardList.push_back(id);
    }
    SortPageCardList(allPlayerHaveCardList);
    newCardPageDataList = pages;
    if (pages.empty()) {
        newCardPageDataList.resize(5);
        ChangeWearingPage(0);
    }
}

void PlayerNewCardPackageData::AddCard(const std::string& id) {
    if (Add(id)) TellPanels();
}
void PlayerNewCardPackageData::AddCard2(const std::string& id) { Add(id); }
void PlayerNewCardPackageData::SetCardLevel(const std::string& id, int level) {
    if (Raise(id, level)) TellPanels();
}
void PlayerNewCardPackageData::SetCardLevel2(const std::string& id, int level) { Raise(id, level); }

bool PlayerNewCardPackageData::Add(const std::string& id) {
    if (!playerCardDic.emplace(id, 0).second) return Log::Error("AddCard已经存在卡牌{0}", id), false;
    allPlayerHaveCardList.push_back(id);
    SortPageCardList(allPlayerHaveCardList);
    return true;
}

bool PlayerNewCardPackageData::Raise(const std::string& id, int level) {
    auto card = playerCardDic.find(id);
    if (card == playerCardDic.end()) return Log::Error("SetCardLevel不存在卡牌{0}", id), false;
    if (level <= card->second) {
        return Log::Error("SetCardLevel oldLevel大于或者等于新level {0} {1}", card->second, level), false;
    }
    card->second = level;
    return true;
}

int PlayerNewCardPackageData::GetCardLevel(std::string_view id) const {
    auto card = playerCardDic.find(id);
    return card == playerCardDic.end() ? -1 : card->second;
}

std::string PlayerNewCardPackageData::GetCardIdWithLevel(const std::string& id) const {
    int level = GetCardLevel(id);
    return level > 0 ? id + std::to_string(level) : id;
}

bool PlayerNewCardPackageData::CanLevelUp(std::string_view id) const {
    const NewCardPackageConfig::Row& row = PackageRow(id);
    const int level = GetCardLevel(id);
    const auto next = static_cast<size_t>(level + 1);
    return level < row.Level && next < row.LevelUpNeedMaterialNum.size() &&
           Utils::GetMoneyNum(row.MaterialConfig) >= row.LevelUpNeedMaterialNum[next];
}

std::vector<std::string> PlayerNewCardPackageData::GetAllCardList() {
    std::vector<std::string> cards;
    for (auto& row : NewCardPackageConfig::Instance->rowList()) cards.push_back(row.ID);
    return cards;
}

int PlayerNewCardPackageData::GetCardTotalStarLevel() const {
    int total = 0;
    for (const std::string& id : GetAllCardList()) {
        if (id != "BeginnerGuideBloodMageCard" && !CardRow(id).IsCollect)
            total += std::max(0, GetCardLevel(id));
    }
    return total;
}

int PlayerNewCardPackageData::GetCurWearingPage() const {
    auto page = std::ranges::find(newCardPageDataList, true, &NewCardPageData::isWear);
    return page == newCardPageDataList.end() ? -1 : static_cast<int>(page - newCardPageDataList.begin());
}

void PlayerNewCardPackageData::ChangeWearingPage(int index) {
    for (int i = 0; auto& page : newCardPageDataList) page.isWear = i++ == index;
}

std::vector<std::string> PlayerNewCardPackageData::GetWaringCards() const {
    std::vector<std::string> cards;
    int page = GetCurWearingPage();
    if (page < 0) return cards;
    for (auto& id : newCardPageDataList[page].newCardPackageConfig) cards.push_back(GetCardIdWithLevel(id));
    return cards;
}

void PlayerNewCardPackageData::SortPageCardList(std::vector<std::string>& cards) const {
    SortBy(cards, [this](const std::string& id) {
        return std::tuple(-CardRow(id).CardRarity, PackageRow(id).NewCardTypeConfig, -GetCardLevel(id));
    });
}

void PlayerNewCardPackageData::SortCardList(std::vector<std::string>& cards, const Wanted& wanted) const {
    auto fits = [](int filter, int value) { return filter == Wanted::any || filter == value; };
    std::erase_if(cards, [&](const std::string& id) {
        int level = GetCardLevel(id);
        bool hasState = wanted.state == Wanted::any || (wanted.state == -1) == (level == -1);
        bool isCollectors = CardRow(id).IsCollect;
        bool hasKind = wanted.IsCollection == 1 ? isCollectors : wanted.IsCollection != -1 || !isCollectors;
        return !(fits(wanted.cardType, PackageRow(id).NewCardTypeConfig) &&
                 fits(wanted.cardRarity, CardRow(id).CardRarity) && fits(wanted.cardLevel, level) &&
                 hasState && hasKind);
    });
    int way = wanted.compareNum;
    SortBy(cards, [&](const std::string& id) {
        int type = wanted.IsCollection == 1 ? 0 : PackageRow(id).NewCardTypeConfig;
        bool isLater = wanted.IsCollection != 1 && !PackageRow(id).IsCollect;
        return std::tuple(type, way * CardRow(id).CardRarity, isLater, way * GetCardLevel(id));
    });
    std::ranges::stable_partition(cards, [&](const std::string& id) { return GetCardLevel(id) != -1; });
}

}  // namespace vobrk
