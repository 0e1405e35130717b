#include <gmock/gmock.h>

#include <numeric>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Text.h"
#include "game/config/GameType.h"
#include "game/config/RunKind.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/Anniversary.h"
#include "game/config/tables/CardPools.h"
#include "game/config/tables/Funds.h"
#include "game/config/tables/GiftPacks.h"
#include "game/config/tables/Modes.h"
#include "game/config/tables/Pets.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/config/tables/Relics.h"
#include "game/config/tables/RewardBoxes.h"
#include "game/config/tables/RunRewards.h"
#include "game/config/tables/SignIns.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;

namespace {

using Numbers = std::vector<int>;

// Texts name ranks, days and amounts that are set in tables. They must agree.
struct PromisesTest : testing::Test {
    PromisesTest() {
        AssetPackage::Default().AddFolder("content");
        AssetLoadConfig content(UnloadChoice::UnloadImmediately);
        ConfigManager::Init(content, true);
    }
    ~PromisesTest() override {
        AssetPackage::Default().Clear();
        Localisation::SetLanguage("Chinese");
    }

    static Numbers NumbersIn(const std::string& text) {
        Numbers numbers;
        bool isGoingOn = false;
        for (char letter : text) {
            const bool isDigit = letter >= '0' && letter <= '9';
            if (isDigit && !isGoingOn) numbers.push_back(0);
            if (isDigit) numbers.back() = numbers.back() * 10 + letter - '0';
            isGoingOn = isDigit;
        }
        return numbers;
    }
    static void Expect(const std::string& term, const Numbers& promised) {
        for (const char* language : {"Chinese", "English"}) {
            Localisation::SetLanguage(language);
            EXPECT_EQ(NumbersIn(Localisation::Translate(term).value_or("")), promised) << term;
        }
    }

    static int RankThatOpens(int item) {
        for (auto& rank : NewHunterConfig::Instance->rowList()) {
            if (std::ranges::count(rank.UnlockItemConfig, item) > 0) return rank.ID;
        }
        return 0;
    }
    static bool HasInBox(int box, int good) {
        return std::ranges::any_of(
            NewTreasureConfig::Instance->TryGet(box)->NewTreasureItemConfig, [&](int item) {
                return std::ranges::count(NewTreasureItemConfig::Instance->TryGet(item)->Type, good) > 0;
            });
    }
};

TEST_F(PromisesTest, FeaturesOpenAtThePromisedRank) {
    for (auto& item : UnlockItemConfig::Instance->rowList()) {
        const std::string& why = item.NOKIntroduce_TxLocalize;
        if (!why.starts_with("Rank") || RankThatOpens(item.ID) == 0) continue;
        Expect("Config/UnlockItemConfig/" + why, {RankThatOpens(item.ID)});
    }
    Expect("DeepDarkToast", {RankThatOpens(static_cast<int>(UnlockItem::EndlessMap))});
}

TEST_F(PromisesTest, VouchersComeWhenPromised) {
    constexpr int voucher = 39;
    Numbers moments{0};  // the text begins with the missing amount
    for (auto& day : TwentyEightDaysSignConfig::Instance->rowList()) {
        if (day.Type == voucher) moments.push_back(day.ID);
    }
    for (auto& rank : NewHunterConfig::Instance->rowList()) {
        if (HasInBox(rank.NewTreasureConfig, voucher)) moments.push_back(rank.ID);
    }
    Expect("代金券还差", moments);
}

TEST_F(PromisesTest, GoodsContainWhatTheirTextsPromise) {
    for (auto& page : FundGiftInfoConfig::Instance->rowList()) {
        Numbers levels;
        for (auto& gift : FundGiftConfig::Instance->rowList()) {
            if (gift.FundID == page.FundID && gift.ToggleIndex == page.ToggleIndex)
                levels.push_back(gift.Level);
        }
        Expect("Config/FundGiftInfoConfig/" + page.Name_TxLocalize, {levels.front(), levels.back()});
    }
    Numbers odds, duplicates;  // first those of most pools, then the different ones
    for (const char* pool : {"Pool_Base", "Pool_Far"}) {
        const auto& row = *NewCardPoolConfig::Instance->Get(pool);
        for (int odd : row.BaseRarityProbability) odds.push_back(odd / 10);
        for (int pieces : row.GiveMaterialCardAlreadyHave) {
            if (duplicates.empty() || duplicates.back() != pieces) duplicates.push_back(pieces);
        }
    }
    Expect("Config/CommonRuleConfig/召唤概率", odds);
    Expect("Config/CommonRuleConfig/召唤重复", duplicates);
    constexpr int weekCard = 1000013, monthCard = 1000015;
    for (int card : {weekCard, monthCard}) {
        const int crystals = GiftpackConfig::Instance->TryGet(card)->Num[0];
        Expect(Text("Config/BaseTxLocalizeConfig/立即获得 {0} 魔晶", crystals), {crystals});
    }
}

TEST_F(PromisesTest, OddsAreAsPromised) {
    Numbers prizes, relics, sigils;
    for (int i = 1; const auto* prize = AnniversaryRewardConfig::Instance->TryGet(i); i++)
        prizes.push_back(prize->Probability / 10);
    Expect("Config/CommonRuleConfig/抽奖概率", prizes);
    for (auto& pool : RelicsPoolConfig::Instance->rowList())
        relics.push_back(std::accumulate(pool.Weight.begin(), pool.Weight.end(), 0) / 10);
    Expect("Config/CommonRuleConfig/祈祷概率", relics);
    for (auto& sigil : PetSigilConfig::Instance->rowList()) {
        if (sigil.Type == 1 && sigil.Probability > 0) sigils.push_back(sigil.Probability / 10);
    }
    Expect("Config/CommonRuleConfig/提取概率", sigils);
}

// From a run that ends at once to a first run with everything that makes it harder, won by four players.
TEST_F(PromisesTest, ChaptersGiveThePromisedRewards) {
    const char* chapters[] = {"LongMap", "LongMapDifficulty", "LongMapChapterIII", "LongMapChapterN4"};
    for (int chapter = 0; chapter < 4; chapter++) {
        RunKind run{
            .gameType = GameType::LongMap, .difficulty = chapter, .chapterDifficulty = 1, .map = "LongMap"};
        const CountConfigRow& least = *CountConfig::Instance->Get(run.Rewards() + "e");
        run.chapterDifficulty = 3;
        run.lightFactors = 6;
        const CountConfigRow& most = *CountConfig::Instance->Get(run.Rewards() + "sss");
        const int more = most.AddRange.back() + most.PlayerNumAdd.back();
        auto range = [](int from, int to) { return std::vector{Text("{0}-{1}", from, to)}; };
        const auto& told = *GameTypeRewardIntroduceConfig::Instance->Get(chapters[chapter]);
        EXPECT_EQ(told.Diamond,
                  range(least.DiamondBaseNum, most.DiamondBaseNum + most.DiamondFirstPass + more));
        EXPECT_EQ(told.Exp, range(least.ExpBaseNum, most.ExpBaseNum + most.ExpFirstPass + more));
        EXPECT_EQ(told.Certificate,
                  range(least.CertificateBaseNum, most.CertificateBaseNum + most.FirstPassCertificateNum));
        EXPECT_EQ(told.Crystal,
                  range(least.CrystalBaseNum,
                        most.CrystalBaseNum + most.CrystalAddRange.back() + most.CrystalPlayerNumAdd.back()));
    }
}

// The question before a payment shows the name.
TEST_F(PromisesTest, EverythingForSaleHasAName) {
    for (const char* language : {"Chinese", "English"}) {
        Localisation::SetLanguage(language);
        for (auto& pack : GiftpackConfig::Instance->rowList())
            EXPECT_TRUE(Localisation::Translate("Config/GiftpackConfig/" + pack.Name_TxLocalize)) << pack.ID;
    }
}

}  // namespace
