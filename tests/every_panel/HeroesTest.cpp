// A hero's skins, stars and talents, from the panel to the account.
#include "game/config/GoodsType.h"
#include "game/config/MoneyType.h"
#include "game/panels/heroes/NewCharacterNotification.h"
#include "game/protocol/messages/LoginMessages.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

struct HeroLooksTest : ServedTest {
    static constexpr int crystals = static_cast<int>(MoneyType::Crystal);
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
    }
    S2C_RoleData Kept() {
        const auto heroes = service.profiles.Of(Uid()).roleData;
        return *std::ranges::find(heroes, "Old", &S2C_RoleData::role);
    }
};

TEST_F(HeroLooksTest, AreBoughtForCrystalsAndPutOnLater) {
    service.Step([&] { Goods::Give(service, Uid(), static_cast<int>(GoodsType::Character), "Old", 1); });
    user->GetRole("Old")->roleLevel = 0;
    Give(crystals, 1399);
    auto& screen = Open<NewCharacterNotification>(std::make_shared<MyRoleData>(*user->GetRole("Old")), false,
                                                  0, std::function<void()>());
    StrengthenSubPanel& page = *screen.characterObj;
    Press(*page.rightCharacterBtn);
    hand.Look("skin");
    Press(*page.unlockBtn.Get());
    Agree();
    EXPECT_TRUE(Kept().skinArray.empty()) << "one crystal is missing";

    Give(crystals, 1);
    Press(*page.unlockBtn.Get());
    Agree();
    EXPECT_EQ(Balance(crystals), 0);
    EXPECT_EQ(user->crystal, 0);
    EXPECT_EQ(user->GetRole("Old")->curSkin, 0);
    Press(*page.useSkinBtn);
    EXPECT_EQ(Kept().curSkin, 1);
    EXPECT_EQ(user->GetRole("Old")->curSkin, 1);
    EXPECT_TRUE(page.usingSkinTextObj->Owner()->IsActive());

    Press(*page.leftCharacterBtn);
    Press(*page.useSkinBtn);
    EXPECT_EQ(Kept().curSkin, 0) << "what everybody has";
}

TEST_F(HeroLooksTest, AStarWhoseAnswerWasLostIsShown) {
    constexpr int stars = static_cast<int>(MoneyType::Star), first = 10, second = 25;
    Give(stars, first + second);
    auto& growth = *Open<NewCharacterNotification>(std::make_shared<MyRoleData>(user->roleDataArray.at(0)),
                                                   false, 0, std::function<void()>())
                        .characterObj->growth;
    Press(*growth.starLevelUpBtn.Get());
    PressAndLoseLine(*UIPanelManager::GetPanel<ConfirmNotification>()->confirmBtn);
    EXPECT_EQ(Balance(stars), second);
    EXPECT_EQ(growth.starLevelUpBtn->costNumText->text, std::to_string(second));
    Press(*growth.starLevelUpBtn.Get());
    Agree();
    EXPECT_EQ(Balance(stars), 0);
    EXPECT_EQ(user->roleDataArray.at(0).roleLevel, 2);
}

TEST_F(HeroLooksTest, NoTalentIsAddedBeforeTheAnswerToTheLastOnes) {
    service.profiles.Change(Uid(), [](S2C_Login& profile) { profile.roleData.at(0).talentLevel = 5; });
    LoseLine();
    hand.Wait(0.2);
    constexpr int talents = 1;
    TalentSubPanel& page =
        *Open<NewCharacterNotification>(std::make_shared<MyRoleData>(user->roleDataArray.at(0)), false,
                                        talents, std::function<void()>())
             .talentObj;
    server->lateFrames = 60;
    hand.Press(*page.upgradeBtn);
    page.OnTalentItemBtnClick(1);
    hand.Wait(2);
    const auto& learned = user->roleDataArray.at(0).myTalentPageDataList.at(0)->myTalentDataList;
    EXPECT_EQ(learned.size(), 1u);
    EXPECT_FALSE(page.talentBtn[1].effect->Owner()->IsActiveSelf()) << "nobody has learned that";
    EXPECT_TRUE(page.addBtn->Owner()->IsActive());
    page.OnTalentItemBtnClick(1);
    Press(*page.upgradeBtn);
    EXPECT_EQ(learned.size(), 2u);
}

}  // namespace
