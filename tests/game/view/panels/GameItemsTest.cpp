#include "game/view/panels/GameItems.h"

#include "engine/assets/Localisation.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/Materials.h"
#include "game/config/tables/Skins.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;

namespace {

class GameItemsTest : public AccountFixture {
protected:
    void SetUp() override {
        AccountFixture::SetUp();
        Localisation::RefreshSources();
        auto material = [](std::string id, std::string name, std::string rarity) {
            return Cells{{"ID", id}, {"Name_TxLocalize", name}, {"Rarity", rarity}};
        };
        LoadRows<MaterialConfig>({material("50", "a/铁", "0"), material("51", "a/银", "1"),
                                  material("300001", "a/石像碎片", "4")});
        LoadRows<MaterialFallConfig>(
            {{{"ID", "Ore"}, {"MaterialConfig", "50;51"}, {"Num", "3;1"}, {"Name_TxLocalize", "a/矿石"}},
             {{"ID", "Pieces"}, {"MaterialConfig", "300001"}, {"Num", "2"}, {"Rarity", "4"}}});
        LoadRows<GoldConfig>({{{"ID", "Gold60"}, {"Money", "60"}, {"Name_TxLocalize", "a/金币袋"}},
                              {{"ID", "Book"}, {"Money", "5"}, {"Type", "4"}, {"Rarity", "3"}}});
        LoadRows<SkinConfig>({{{"ID", "Bowman1"}, {"BaseWeaponSpritePath", "Weapons/sun"}}});
        LoadRows<NewCardPackageConfig>({{{"ID", "C"}}});
        auto card = [](std::string id, std::string introduction) {
            return Cells{{"ID", id},
                         {"Introduction_TxLocalize", introduction},
                         {"CardRarity", "1"},
                         {"IsCollect", id == "C" ? "1" : "0"}};
        };
        LoadRows<CardConfig>({card("C", "a/弱"), card("C1", "a/强")});
        user->newCardPackageData.AddCard("C");
    }
    static std::string Of(int type, const std::string& config) {
        const GameItem item = UIUtils::FindGameItem(type, config);
        return item.name + "|" + item.introduction + "|" + item.rarityName;
    }
};

TEST_F(GameItemsTest, AreShownByTheirKind) {
    EXPECT_EQ(Of(2, "Gold60"), "一箱金币|一箱宝物<color=#F7C323>金币 x60</color>|普通");
    EXPECT_EQ(UIUtils::FindGameItem(2, "Gold60").tip.title, "Config/a/金币袋");
    EXPECT_EQ(Of(2, "Book"), "传奇书籍|一本传奇书<color=#F7C323>经验 x5</color>|传说");
    EXPECT_EQ(Of(6, "Ore"),
              "Config/a/矿石|一箱宝物<color=#FFFFFF>Config/a/铁 x3</color>、<color=#43CFFF>Config/a/银 x1</"
              "color>|普通");
    EXPECT_EQ(Of(6, "Pieces"), "<color=#D22527>Config/a/石像碎片 x2</color>||绝世");
    EXPECT_EQ(Of(3, "C"), "|Config/a/弱|稀有典藏卡牌");
}

TEST_F(GameItemsTest, FollowTheAccountsCardsAndTheWeaponsSkin) {
    EXPECT_EQ(UIUtils::FindGameItem(7, "C").introduction, "Config/a/弱");
    user->newCardPackageData.SetCardLevel("C", 1);
    EXPECT_EQ(UIUtils::FindGameItem(7, "C").introduction, "Config/a/强");
    EXPECT_EQ(UIUtils::FindGameItem(1, "bow_001Weapon").icon, "Weapons/bow");
    EXPECT_EQ(UIUtils::FindGameItem(1, "bow_001Weapon^").icon, "Weapons/bow");
    EXPECT_EQ(UIUtils::FindGameItem(1, "bow_001Weapon^Bowman1").icon, "Weapons/sun");
}

}  // namespace
