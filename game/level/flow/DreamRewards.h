#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "game/level/flow/RewardChoice.h"

namespace vobrk {

struct BottleConfigRow;
struct NewCardPackageConfigRow;

// Choices in the middle of a level: a player gets one for each reward potion. They come one after the other.
// Cards that go with those the player holds come up more often. The cards on offer can be drawn again a few
// times.
class DreamRewards : public Object {
public:
    OrderedMap<int, RewardList> holderRewardDic;               // the cards on offer, by the player's index
    OrderedMap<int, std::vector<std::string>> DreamBottleDic;  // keys of the choices, the open one first
    OrderedMap<int, int> randomCardRewardTimesDic;             // how often each player can still draw again
    const CardRewardConfigRow* localCardRewardRow = nullptr;   // for the panel

    void Init();                               // when the level begins
    bool IsChoosing(int holderIndex) const;    // a choice is open in the common panel
    bool HasChoices(int holderIndex) const;    // a choice for that panel is open or comes in a moment
    int SummerChoices(int holderIndex) const;  // how many wait on the summer event's map
    void AddReward(PropertyHolder& holder, const std::string& key);  // a key of CardRewardRandomConfig
    void ResetReward(PropertyHolder& holder);                        // draws the open choice again
    void DreamPlayerSetRewardIndex(PropertyHolder& holder, int index);

    // Called when the level is over, until it returns true: nothing is left to choose. For players who are
    // away, played by the AI or too slow it takes the first card.
    bool AreAllChosen();
    OrderedMap<int, FP> endTimes;  // when each player is too slow; only with two players or more

    // Adds a card to the player's deck of this run. With `max` the card has its highest level, otherwise the
    // player's own level of it.
    static void DreamDramaOrIDBCardPackage(const PropertyHolder& holder,
                                           const NewCardPackageConfigRow& cardPackage, bool max);
    // Whether the player has bought this card and not got it yet; true only once for each. The card comes by
    // the player's input, since only their own client knows its level.
    bool TakeFromBought(int holderIndex, std::string_view cardId);
    // The local player's own level of a card, as the account has it: "C1". Without it cards are at level 0.
    static inline Kept<std::function<std::string(const std::string& id)>> cardIdWithLevel{Lifetime::Process};

private:
    void OnUseBottle(PropertyHolder* holder, const BottleConfigRow* row);
    void ShowNext(PropertyHolder& holder);
    void Close(PropertyHolder& holder);

    struct Bought {
        std::string card;  // its id; with a level only if `isAtLevel`
        bool isAtLevel;    // otherwise it has the player's own level
    };
    OrderedMap<int, std::vector<Bought>> boughtCards;  // bought, but not there yet; by the player's index
};

inline Kept<DreamRewards> dreamRewards{Lifetime::Scene};

}  // namespace vobrk
