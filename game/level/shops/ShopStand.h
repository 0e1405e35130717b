#pragma once
#include <functional>
#include <string>

#include "engine/world/Component.h"

namespace vobrk {

class BaseTrigger;
class PropertyHolder;
struct ShopConfigRow;

// What a stand of a shop sells. It lies beside the stand's trigger, whose data say which shop it belongs to
// and with which of the goods it begins.
class ShopStand : public Component {
public:
    const ShopConfigRow* shopRow = nullptr;  // null before its start
    int index = 0;                           // in that row
    int left = 0;                            // how often it still sells; -1: no limit
    int randomIndex = 0;                     // which of four looks it has

    int curType = 0;  // an ItemType; 0: sold out
    std::string curItemConfig;
    int curPrice = 0;  // before discounts

    void SetItem(int type, const std::string& itemConfig, int price);
    void SetEmpty() { SetItem(0, {}, 0); }
    void Restock();        // draws the next thing, if the row says so
    void Fill(int place);  // with the thing at this place of the row

    // The price for this player in this level, and the discount in it: an amount, and thousandths.
    struct Price {
        int price = 0, reduced = 0, reducedPercent = 0;
    };
    static Price PriceOf(int type, int price, const PropertyHolder& holder);  // works without a stand, too
    Price PriceFor(const PropertyHolder& holder) const { return PriceOf(curType, curPrice, holder); }

    std::function<void()> onItemChange;  // for the view

protected:
    void Awake() override;

private:
    void ShowFirst(const BaseTrigger& trigger);
};

// Draws new goods for the stands of this shopkeeper, a row of PrefabInitConfig.
void RefreshShop(const std::string& shopNpcID);

}  // namespace vobrk
