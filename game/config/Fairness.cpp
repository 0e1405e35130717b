#include "game/config/Fairness.h"

#include <algorithm>
#include <numeric>
#include <set>

#include "engine/base/Text.h"
#include "game/config/GoodsType.h"
#include "game/config/MoneyType.h"
#include "game/config/SpecialPacks.h"
#include "game/config/tables/Activities.h"
#include "game/config/tables/Anniversary.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/LobbyShop.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/PlayerReturn.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/SeasonPass.h"
#include "game/config/tables/Settings.h"
#include "game/config/tables/Tasks.h"
#include "game/config/tables/WarTokens.h"
#include "game/config/tables/WeeklyGames.h"

namespace vobrk {

namespace {

using Types = std::vector<int>;

// Money may buy looks, names, crystals and levels of passes. Crystals and levels in turn buy only such
// things.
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
        SoldBoxes({MonthCards::dailyBox});
        if (auto* first = BaseSettingConfig::Instance->TryGet("FirstRechargeBox"))
            for (auto* boxes : {&first->Value3, &first->Value4, &first->Value5}) SoldBoxes(*boxes);
        for (auto& row : NewFirstRechargeLoginRewardConfig::Instance->rowList())
            Sold<NewFirstRechargeLoginRewardConfig>(row.ID, row.RewardType);
        CheckPasses();
        CheckStores();
        CheckDraws();
        CheckOdds();
        return problems;
    }

private:
    template <class Table, class Key>
    void Sold(const Key& key, const Types& types) {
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

    // Collector's editions of a card may be sold: they look better, but do the same.
    void SoldCards(const MagicBoxManualConfigRow& row) {
        if (GoodsType{row.SpecialType} != GoodsType::Card)
            return Sold<MagicBoxManualConfig>(row.ID, {row.SpecialType});
        for (const std::string& card : row.SpecialCard) {
            if (!NewCardPackageConfig::Instance->Get(card)->IsCollect)
                problems.push_back(Text("{0} {1}: money buys {2}, which isn't for collectors",
                                        MagicBoxManualConfig::Name, row.ID, card));
        }
    }

    // The levels of passes are sold, so their rewards count as sold, too.
    void CheckPasses() {
        for (auto& row : SeasonWarTokenConfig::Instance->rowList()) {
            Sold<SeasonWarTokenConfig>(row.ID, {row.CommonType});
            Sold<SeasonWarTokenConfig>(row.ID, row.SpecialType);
        }
        for (auto& row : SeasonBattlePassRewardConfig::Instance->rowList()) {
            Sold<SeasonBattlePassRewardConfig>(row.ID, row.BaseType);
            Sold<SeasonBattlePassRewardConfig>(row.ID, row.PayType);
        }
        for (auto& row : MagicBoxManualConfig::Instance->rowList()) SoldCards(row);
        for (auto& row : FundGiftConfig::Instance->rowList()) Sold<FundGiftConfig>(row.ID, row.SpecialType);
        for (auto& row : PlayerReturnBattlePassConfig::Instance->rowList())
            Sold<PlayerReturnBattlePassConfig>(row.ID, row.TypeAdvance);
    }

    // Players can buy crystals and vouchers, so what these pay for counts as sold for money.
    template <class Table, class Key>
    void Priced(const Key& key, const Types& prices, const Types& goods) {
        const bool isForMoney = std::ranges::any_of(prices, [](int price) {
            return MoneyType{price} == MoneyType::Crystal || MoneyType{price} == MoneyType::Vouchers;
        });
        if (isForMoney) Sold<Table>(key, goods);
    }
    template <class Table, class Key>
    void PricedEach(const Key& key, const Types& prices, const Types& goods) {
        for (size_t i = 0; i < std::min(prices.size(), goods.size()); i++)
            Priced<Table>(key, {prices[i]}, {goods[i]});
    }

    void CheckStores() {
        for (auto& row : OutsideShopItemConfig::Instance->rowList())
            PricedEach<OutsideShopItemConfig>(row.ID, row.CostType, row.GetType);
        for (auto& row : TaskConfig::Instance->rowList())
            PricedEach<TaskConfig>(row.ID, row.NeedNumType, row.Type);
        for (auto& row : AnniversaryRewardConfig::Instance->rowList())
            Priced<AnniversaryRewardConfig>(row.ID, {row.MoneyType}, {row.ForUIType});
        for (auto& row : SeasonBattlePassShopConfig::Instance->rowList())
            Priced<SeasonBattlePassShopConfig>(row.ID, {row.CostType}, {row.ItemType});
        for (auto& row : PetConfig::Instance->rowList())
            Priced<PetConfig>(row.ID, {row.MoneyType}, {static_cast<int>(GoodsType::Pet)});
        for (const char* exchange : {"ExchangePanelA", "ExchangePanelB"}) {
            const auto* row = BaseSettingConfig::Instance->TryGet(exchange);
            for (int price : row ? row->Value3 : Types())
                Priced<BaseSettingConfig>(exchange, {price}, {static_cast<int>(GoodsType::Box)});
        }
    }

    void CheckDraws() {
        constexpr int card = static_cast<int>(GoodsType::Card), relic = static_cast<int>(GoodsType::Relic);
        for (auto& row : NewCardPoolConfig::Instance->rowList()) {
            Priced<NewCardPoolConfig>(row.ID, row.SingleCostType, {card});
            Priced<NewCardPoolConfig>(row.ID, row.TenCostType, {card});
        }
        for (auto& row : RelicsPoolConfig::Instance->rowList())
            Priced<RelicsPoolConfig>(row.ChildPool, {row.CostMaterialType}, {relic});
        for (auto& row : WeeklyGoldMinerConfig::Instance->rowList())
            Priced<WeeklyGoldMinerConfig>(row.Level, row.CostType, row.RewardType);
        for (auto& row : WeeklyRollConfig::Instance->rowList())
            Priced<WeeklyRollConfig>(row.Index, {row.CostType}, row.RewardType);
        for (auto& row : WeeklyCardTurnConfig::Instance->rowList())
            Priced<WeeklyCardTurnConfig>(row.Page, {row.CostType}, row.RewardType);
        for (auto& row : FlipCardTurnConfig::Instance->rowList())
            Priced<FlipCardTurnConfig>(row.ID, {row.CostType}, row.ItemRewardType);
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
        // If the chances add up to more than 100, the last things are never drawn.
        for (auto& row : TreasureConfig::Instance->rowList())
            if (row.SurelyNum != 0) AddUp<TreasureConfig>(row.ID, row.Probability, 100);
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
