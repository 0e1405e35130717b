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
    static SaveLogDataManager* Instance() { return current.Get(); }  // or none

    // A visit begins and ends in one scene.
    void BeginUseShop(const PropertyHolder& holder);
    void EndUseShop(const PropertyHolder& holder);
    enum ItemType { Weapon = 1, Card = 3 };  // others are paid for and not counted
    void Buy(const PropertyHolder& holder, int type, int gold);

    // For this player, or for all with -1. The colour is the chest's, as 24-bit RGB.
    void FallTreasure(int treasureColor, int treasureType, int holderIndex);

    std::vector<int> playerUseShopTimeInWholeGame;  // milliseconds
    std::vector<int> playerUseShopNumInWholeGame, PlayerUseGoldInShopInWholeGame,
        playerBuyWeaponInShopInWholeGame, playerBuyCardInShopInWholeGame;
    std::vector<int> playerTotalGoldNum;  // picked up
    std::vector<int> whiteTreasure, blueTreasure, purpleTreasure, orangeTreasure, pocket;

    CustomSerializeName customSerializeName() const override {
        return CustomSerializeName::SaveLogDataManager;
    }
    std::vector<uint8_t> Serialize() override;

    void OnSyncedStart() override;

protected:
    void OnDestroy() override;

private:
    std::array<std::vector<int>*, 11> Counters();  // as they are stored
    void DeSerialize();
    void PlayerGetGold(PropertyHolder* holder, int amount);
    void Count(std::vector<int>& counter, int holderIndex, int amount = 1);

    static inline Ref<SaveLogDataManager> current;

    std::vector<int> useShopRecordOnce;  // ticks at which the visits began
};

}  // namespace vobrk
