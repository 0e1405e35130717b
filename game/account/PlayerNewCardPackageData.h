#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/protocol/messages/CardMessages.h"

namespace vobrk {

// The player's collection of cards, and the deck pages made from it. Cards are named by their keys in
// NewCardPackageConfig and CardConfig.
class PlayerNewCardPackageData {
public:
    static int MaxPageCardNum();

    void SetProtocol(const std::vector<NewCardData>& cards, const std::vector<NewCardPageData>& pages);

    // A new card has level 0, and levels only rise; anything else is logged and ignored. Panels are told,
    // except by the functions ending in 2, which are for many cards at once.
    void AddCard(const std::string& id);
    void AddCard2(const std::string& id);
    void SetCardLevel(const std::string& id, int level);
    void SetCardLevel2(const std::string& id, int level);

    int GetCardLevel(std::string_view id) const;                  // -1: not owned
    std::string GetCardIdWithLevel(const std::string& id) const;  // "C", from level 1 on "C1"
    bool CanLevelUp(std::string_view id) const;  // there are enough pieces; also for a card that isn't owned
    static std::vector<std::string> GetAllCardList();
    int GetCardTotalStarLevel() const;  // of all but the tutorial's and the collectors' cards

    std::vector<NewCardPageData> newCardPageDataList;
    NewCardPageData& GetPageData(int index) { return newCardPageDataList.at(index); }
    int GetCurWearingPage() const;                    // -1: none
    void ChangeWearingPage(int index);                // none for an index without a page
    std::vector<std::string> GetWaringCards() const;  // with levels

    std::vector<std::string> allPlayerHaveCardList;  // as SortPageCardList puts them
    void SortPageCardList(std::vector<std::string>& cards) const;

    // For the collection's panels.
    struct Wanted {
        static constexpr int any = -2;
        int cardType = any, cardRarity = any, cardLevel = any;
        int state = any;         // -1: not owned, else owned
        int compareNum = 1;      // -1: the highest first
        int IsCollection = any;  // 1: collector's cards only, -1: none of them
    };
    void SortCardList(std::vector<std::string>& cards, const Wanted& wanted) const;

private:
    bool Add(const std::string& id);
    bool Raise(const std::string& id, int level);

    std::map<std::string, int, std::less<>> playerCardDic;  // levels
};

}  // namespace vobrk
