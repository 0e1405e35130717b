#pragma once
#include <array>
#include <vector>

#include "game/lockstep/LockvaneBehaviour.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

class PropertyHolder;
struct TreasureConfigRow;

// Counts what players do with shops and which chests they get, over all scenes of a run. A list has a number
// for each player, in the order of their indexes.
class SaveLogDataManager : public LockvaneBehaviour, public ICustomSerializeInGameScene {
public:
    static SaveLogDataManager* Instance() { return current.Get(); }  // null where nothing is counted

    // A visit to a shop must begin and end in the same scene.
    void BeginUseShop(const PropertyHolder& holder);
    void EndUseShop(const PropertyHolder& holder);
    enum ItemType { Weapon = 1, Card = 3 };  // other goods count only as gold spent
    void Buy(const PropertyHolder& holder, int type, int gold);

    // Counts a chest for this player, or for all if the index is -1. The colour is the chest's, as 24-bit
    // RGB.
    void FallTreasure(int treasureColor, int treasureType, int holderIndex);

    std::vector<int> playerUseShopTimeInWholeGame;  // milliseconds
    std::vector<int> playerUseShopNumInWholeGame, PlayerUseGoldInShopInWholeGame,
        playerBuyWeaponInShopInWholeGame, playerBuyCardInShopInWholeGame;
    std::vector<int> playerTotalGoldNum;  // gold picked up
    std::vector<int> whiteTreasure, blueTreasure, purpleTreasure, orangeTreasure, pocket;

    CustomSerializeName customSerializeName() const override {
        return CustomSerializeName::SaveLogDataManager;
    }
    std::vector<uint8_t> Serialize() override;

    void OnSyncedStart() override;

protected:
    void OnDestroy() override;

private:
    std::array<std::vector<int>*, 11> Counters();  // all lists, in the order in which they are stored
    void DeSerialize();
    void PlayerGetGold(PropertyHolder* holder, int amount);
    void Count(std::vector<int>& counter, int holderIndex, int amount = 1);

    static inline Ref<SaveLogDataManager> current;

    std::vector<int> useShopRecordOnce;  // ticks at which the visits began
};

}  // namespace vobrk
