#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/OrderedMap.h"

namespace vobrk {

class PropertyHolder;
struct CardConfigRow;
struct DreamDramaSummerConfigRow;

// What lies in one slot.
struct DDSSlotData {
    enum Type { Weapon, CardPackage, Card, Bottle };
    enum Status { Locked, Empty, Filled, Kept };

    int type = Weapon;
    int index = 0;  // among the slot's goods of that type
    std::string config;
    int price = 0;
    int lockStatus = Empty;
};

// Each player's shop on the summer event's map. The player chooses three of five schools of cards, and seven
// slots fill with weapons, cards and potions. Goods that the player doesn't keep can be drawn again.
// Everything comes by text commands and is stored by the player's index.
class SlotShop {
public:
    using Slots = std::vector<DDSSlotData>;
    using Rows = std::vector<DreamDramaSummerConfigRow>;

    enum Action { Refresh, BuySlot, LockSlot, UnlockSlot, BuyReward, SelectType, SelectCard };  // in commands

    static constexpr int ChosenSchools = 3;
    static constexpr const char* FreeRefresh = "PT_RefreshBuffSkill";  // each buff pays for one
    static constexpr int baseRefreshCost = 25;
    static constexpr std::array<int, 8> ddsRefreshCostIncrease{};  // by the number of slots that are kept
    static constexpr std::array<int, 7> ddsUnlockSlotCost{};

    OrderedMap<int, std::vector<int>> ddsPrepareDic;  // the schools on offer
    OrderedMap<int, Rows> ddsRowDic;                  // goods for each slot, with the player's own weights
    OrderedMap<int, Slots> ddsSlotDataDic;
    OrderedMap<int, int> ddsRefreshCostDic;
    OrderedMap<int, int> DrawNumDic;
    // Each draw adds these to the weights of goods, by their price.
    OrderedMap<int, int> FastWeaponRateChange, FastCardPackageRateChange;

    SlotShop();
    ~SlotShop();

    void DreamDramaSummerInit();                                           // when the level begins
    void DDSSelectType(PropertyHolder& holder, const std::string& types);  // "1001|1002|1005", once
    void DDSRefresh(PropertyHolder& holder);
    void DDSBuySlot(PropertyHolder& holder, int slotIndex);  // opens a locked slot, for gold
    void DDSLockSlot(PropertyHolder& holder, int slotIndex);
    void DDSUnlockSlot(PropertyHolder& holder, int slotIndex);
    void DDSBuyReward(PropertyHolder& holder, int slotIndex);

private:
    void DDSDrawReward(int trueIndex, const std::vector<const CardConfigRow*>& activeCard);
    void PutPackage(DDSSlotData& slot, DreamDramaSummerConfigRow& row,
                    std::vector<std::string>& unwanted) const;
    void DDSUpdateRefreshCost(int trueIndex);
    Slots* SlotsOf(const PropertyHolder& holder);
    DDSSlotData* SlotOf(const PropertyHolder& holder, int slotIndex);
    void Change(const PropertyHolder& holder, int slotIndex, int from, int to);
};

inline Kept<SlotShop> slotShop{Lifetime::Scene};

}  // namespace vobrk
