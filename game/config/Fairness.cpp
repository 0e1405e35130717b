#include "game/config/Fairness.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "engine/base/Text.h"
#include "game/config/GoodsType.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/LobbyShop.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/SeasonPass.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/WarTokens.h"
#include "game/config/tables/WeeklyGames.h"

namespace vobrk {

namespace {

using Types = std::vector<int>;

// Looks and names, and what buys nothing else: crystals and levels of passes.
bool IsHarmless(int type) {
    constexpr int crystal = static_cast<int>(MoneyType::Crystal), rename = 2301, passLevel = 2343;
    static const std::set<GoodsType> looks{GoodsType::Skin,  GoodsType::ShipEffect, GoodsType::BirthEffect,
                                           GoodsType::Head,  GoodsType::HeadFrame,  GoodsType::TrailEffect,
                                           GoodsType::Emoji, GoodsType::Title};
    return looks.contains(GoodsType{type}) || type == crystal || type == rename || type == passLevel;
}

class Search {
public:
    std::vector<std::string> Run() {
        for (auto& row : GiftpackConfig::Instance->rowList())
            if (row.Price > 0) Sold<GiftpackConfig>(row.ID, row.Type);
        for (auto& row : GiftPackRecommendConfig::Instance->rowList()) SoldBoxes(row.FreeGiftpack);
        constexpr int monthCardBox = 50000001;
        SoldBoxes({monthCardBox});
        if (auto* first = BaseSettingConfig::Instance->TryGet("FirstRechargeBox"))
            for (auto* boxes : {&first->Value3, &first->Value4, &first->Value5}) SoldBoxes(*boxes);
        for (auto& row : NewFirstRechargeLoginRewardConfig::Instance->rowList())
            Sold<NewFirstRechargeLoginRewardConfig>(row.ID, row.RewardType);
        CheckPasses();
        CheckStores();
        CheckOdds();
        return problems;
    }

private:
    template <class Table>
    void Sold(int key, const Types& types) {
        for (int type : types) {
            if (!IsHarmless(type))
                problems.push_back(Text("{0} {1}: money buys {2}, which is no look", Table::Name, key, type));
        }
    }
    void SoldBoxes(const Types& boxes) {
        for (int box : boxes) {
            const auto* row = NewTreasureConfig::Instance->TryGet(box);
            for (int item : row ? row->NewTreasureItemConfig : Types())
                Sold<NewTreasureConfig>(box, NewTreasureItemConfig::Instance->Get(item)->Type);
        }
    }

    // Their levels are sold, too.
    void CheckPasses() {
        for (auto& row : SeasonWarTokenConfig::Instance->rowList()) {
            Sold<SeasonWarTokenConfig>(row.ID, {row.CommonType});
            Sold<SeasonWarTokenConfig>(row.ID, row.SpecialType);
        }
        for (auto& row : SeasonBattlePassRewardConfig::Instance->rowList()) {
            Sold<SeasonBattlePassRewardConfig>(row.ID, row.BaseType);
            Sold<SeasonBattlePassRewardConfig>(row.ID, row.PayType);
        }
        for (auto& row : FundGiftConfig::Instance->rowList()) Sold<FundGiftConfig>(row.ID, row.SpecialType);
        for (auto& row : PlayerReturnBattlePassConfig::Instance->rowList())
            Sold<PlayerReturnBattlePassConfig>(row.ID, row.TypeAdvance);
    }

    void CheckStores() {
        for (auto& row : OutsideShopItemConfig::Instance->rowList()) {
            for (size_t i = 0; i < std::min(row.CostType.size(), row.GetType.size()); i++) {
                const MoneyType money{row.CostType[i]};
                if (money == MoneyType::Crystal || money == MoneyType::Vouchers)
                    Sold<OutsideShopItemConfig>(row.ID, {row.GetType[i]});
            }
        }
    }

    void CheckOdds() {
        constexpr int thousand = 1000;
        for (auto& row : NewCardPoolConfig::Instance->rowList())
            AddUp<NewCardPoolConfig>(row.ID, row.BaseRarityProbability, thousand);
        for (auto& row : WeeklyRollConfig::Instance->rowList())
            AddUp<WeeklyRollConfig>(row.Index, row.RewardWeight, thousand);
        for (auto& row : RelicsPoolConfig::Instance->rowList()) {
            Types weights = row.Weight;
            weights.insert(weights.end(), row.PartWeight.begin(), row.PartWeight.end());
            AddUp<RelicsPoolConfig>(row.ChildPool, weights, thousand);
        }
    }
    template <class Table, class Key>
    void AddUp(const Key& key, const Types& odds, int whole) {
        const int sum = std::accumulate(odds.begin(), odds.end(), 0);
        if (sum != whole)
            problems.push_back(Text("{0} {1}: the odds make {2}, not {3}", Table::Name, key, sum, whole));
    }

    std::vector<std::string> problems;
};

}  // namespace

std::vector<std::string> FindUnfairRows() { return Search().Run(); }

}  // namespace vobrk
