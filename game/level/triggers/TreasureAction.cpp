#include "engine/base/BaseTypeTranslate.h"
#include "engine/base/LvRandom.h"
#include "game/battle/drops/DropPlaces.h"
#include "game/battle/drops/Falls.h"
#include "game/battle/drops/Items.h"
#include "game/battle/rules/LevelManager.h"
#include "game/config/tables/Drops.h"
#include "game/core/Conversions.h"
#include "game/core/Probability.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/triggers/BaseTrigger.h"
#include "game/lockstep/Later.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

// What flies out of an opened chest: entries of its row, in the order in which they were drawn. The chest
// itself may be gone by then.
struct Contents {
    explicit Contents(const TreasureConfigRow& row) : row(row) {}

    const TreasureConfigRow& row;
    std::vector<int> entries, counts;
    LvVector2 from;
    int protectHolderIndex = 0;
    FP shoppingProtectTime;
    int canSeePlayerIndex = -1;
    std::vector<LvVector2> places;
    size_t nextPlace = 0;

    void Create(size_t entry) {
        const int type = row.Type.at(entries[entry]);
        if (type == static_cast<int>(ItemType::CardPackage)) return;  // can't lie in a level
        for (int i = 0; i < counts[entry]; i++) {
            const LvVector2 place = nextPlace < places.size() ? places[nextPlace] : from;
            nextPlace++;
            SceneObject* item = Utils::ItemTypeCreate(type, row.ItemId.at(entries[entry]), place);
            if (!item) continue;
            Utils::ItemFlyTo(item, from, FP::Half);
            if (protectHolderIndex != 0 && shoppingProtectTime > LockvaneManager::Time())
                ShoppingProtectUtil::Protect(*item, protectHolderIndex);
            if (auto* seen = item->GetComponent<IThrowForSinglePlayer>())
                seen->canSeePlayerIndex = canSeePlayerIndex;
        }
    }
};

class TreasureAction : public ITriggerAction {
    TriggerType Type() const override { return TriggerType::Treasure; }

    void Execute(BaseTrigger& trigger, PropertyHolder&) override {
        const TreasureConfigRow& row =
            *TreasureConfig::Instance->Get(trigger.FindValue(SerializeDataKey::TreasureConfigKey));
        Later(Utils::ToMilliFP(row.DelayTime), [&row, chest = LifeRef(&trigger)] {
            if (chest) Open(row, *chest.Get());
        });
        auto* once = dynamic_cast<OnceTrigger*>(&trigger);
        const std::string reset = trigger.FindValue(SerializeDataKey::ResetTreasureTimeKey);
        if (once && !reset.empty()) once->ResetTrigger(Utils::ToMilliFP(BaseTypeTranslate::ToInt(reset)));
    }

    static void Open(const TreasureConfigRow& row, BaseTrigger& chest) {
        auto contents = std::make_shared<Contents>(row);
        auto draw = [](int min, int max) { return LvRandom::Range(min, max, RandomSeedType::Treasure); };
        Utils::CalculateProbability(row.Probability, row.SurelyNum, contents->entries, 100, draw);
        int total = 0;
        for (int i : contents->entries) total += contents->counts.emplace_back(CountOf(row, i));
        contents->from = chest.lvTransform2D()->position();
        contents->protectHolderIndex = chest.protectHolderIndex;
        contents->shoppingProtectTime = chest.shoppingProtectTime;
        contents->canSeePlayerIndex = chest.canSeePlayerIndex;
        Utils::GetItemPositionFromTreasure(contents->from, total, [=](const std::vector<LvVector2>& places) {
            contents->places = places;
            for (size_t i = 0; i < contents->entries.size(); i++) {
                // The first thing comes at once, the others in two groups.
                const FP delay = i == 0 ? FP() : Utils::ToMilliFP(i % 2 ? 200 : 400);
                Later(delay, [=] { contents->Create(i); });
            }
        });
        if (row.IsDisappear == 1) chest.Destroy();
    }

    static int CountOf(const TreasureConfigRow& row, int entry) {
        const int count = row.Num.at(entry);
        const bool isGold = row.Type.at(entry) == static_cast<int>(ItemType::Gold);
        if (!isGold || !row.IsUseLevelManager || GoldConfig::Instance->Get(row.ItemId.at(entry))->Type != 0)
            return count;
        return LevelManager::CalculateFallGoldNum(count);
    }
};
const Kinds<ITriggerAction>::Of<TreasureAction> registered;

}  // namespace

}  // namespace vobrk
