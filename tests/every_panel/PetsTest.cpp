#include "engine/view/Input.h"
#include "game/config/GoodsType.h"
#include "game/panels/pets/NewPetsGemEquipNotification.h"
#include "game/protocol/messages/LoginMessages.h"
#include "tests/Ids.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;
using testing::ElementsAre;

namespace {

constexpr int food = 2303, might1 = 3111, might2 = 3112, magic1 = 3121, souls1 = 3141;

struct PetsTest : ServedTest {
    void SetUp() override {
        ServedTest::SetUp();
        Enter();
        Give(static_cast<int>(GoodsType::Pet), 1, "PetWolf");
        for (int material : {food, fluorite, diamond}) Give(material, 3000);
        service.Step([&] {
            service.profiles.Change(Uid(), [](S2C_Login& profile) { profile.petdata[0].petlevel = 10; });
        });
        C2S_UsePet request;
        request.petId = "PetWolf";
        request.iswear = true;
        Send(request);
        hand.Wait(0.1);
    }
    S2C_PetData Pet(size_t place = 0) { return service.profiles.Of(Uid()).petdata.at(place); }
    // A visible element with this name.
    Widget& Shown(std::string_view name, int which = 0) {
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->Owner()->name == name && Ui::CenterOf(*widget) && which-- == 0) return *widget;
        }
        throw std::runtime_error("none is shown: " + std::string(name));
    }
    void Open(const std::string& panel) {
        UIPanelManager::ShowPanel(panel);
        hand.Wait(0.6);
    }
    void Close(const std::string& panel) {
        UIPanelManager::HidePanel(panel);
        hand.Wait(0.6);
    }
    void DragTo(const Widget& from, const Widget& to) {
        hand.Drag(*Ui::CenterOf(from), *Ui::CenterOf(to));
        hand.Wait(0.3);
    }
};

TEST_F(PetsTest, GrowAndFollowThePlayer) {
    Open("NewPetsNotification");
    hand.Look("pets");
    Press(Shown("takeOffBtn"));
    EXPECT_FALSE(Pet().iswear);
    Press(Shown("carryBtn"));
    EXPECT_TRUE(Pet().iswear);

    Press(Shown("levelupBtn"));
    hand.Look("pet-level-full");
    Press(Shown("upgradeBtn"));
    EXPECT_EQ(Pet().petlevel, 10) << "it needs a star first";
    Close("NewPetsLevelUpNotification");
    Press(Shown("bakeBtn"));
    hand.Look("pet-star");
    Press(Shown("upgradeBtn"));
    hand.Look("pet-star-price");
    Agree();
    EXPECT_EQ(Pet().petstarlevel, 2);
    EXPECT_EQ(user->materialDic[food], 2900);
    EXPECT_EQ(user->newYearMoney, 2900);
    Close("NewPetsUpgradeNotification");
    Press(Shown("levelupBtn"));
    hand.Look("pet-level");
    Press(Shown("upgradeBtn"));
    EXPECT_EQ(Pet().petlevel, 11);
    EXPECT_EQ(user->materialDic[food], Balance(food));
    Close("NewPetsLevelUpNotification");

    Press(Shown("petBtn(Clone)", 1));
    hand.Look("pet-for-sale");
    Press(Shown("getBtn"));
    Agree();
    EXPECT_EQ(user->diamond, Balance(diamond));
    EXPECT_EQ(Pet(1).petid, "PetDrake");
    Press(Shown("checkSkillBtn"));
    hand.Wait(0.5);
    hand.Look("pet-skill");
}

TEST_F(PetsTest, APriceIsRedOnlyUntilThereIsEnough) {
    const int had = std::exchange(user->materialDic[food], 0);
    UIPanelManager::ShowPanel("NewPetsUpgradeNotification", user->petDataArray.at(0));
    hand.Wait(0.6);
    EXPECT_TRUE(Shown("upgradeBtn").isGrey);
    user->materialDic[food] = had;  // as if bought in a shop that opened in front
    hand.Wait(0.1);
    EXPECT_FALSE(Shown("upgradeBtn").isGrey);
    EXPECT_EQ(Shown("costText").text.find("FF050B"), std::string::npos) << Shown("costText").text;
}

TEST_F(PetsTest, GetSigilsByDragging) {
    for (int sigil : {might1, magic1, souls1}) Give(sigil, 2);
    auto& panel = ServedTest::Open<NewPetsGemEquipNotification>();
    hand.Look("sigils");
    auto worn = [&] { return std::vector<int>(Pet().petgemarray); };
    const Widget& first = *panel.slot[0].bgImg;
    ASSERT_EQ(panel.item.Count(), 3);
    DragTo(*panel.item[0].iconImg, first);
    EXPECT_THAT(worn(), ElementsAre(0, -1, -1, -1, -1)) << "this kind of sigil doesn't fit the slot";
    DragTo(*panel.item[2].iconImg, *panel.slot[3].bgImg);
    EXPECT_THAT(worn(), ElementsAre(0, -1, -1, -1, -1)) << "locked";
    DragTo(*panel.item[2].iconImg, first);
    EXPECT_THAT(worn(), ElementsAre(might1, -1, -1, -1, -1));
    EXPECT_EQ(user->materialDic[might1], 1);
    hand.Look("sigil-worn");
    Press(panel.item[0]);
    EXPECT_EQ(panel.showNameTxt->text, "魂印·一");
    Press(*panel.slot[0].iconImg);
    EXPECT_EQ(panel.showNameTxt->text, "力印·一");
    DragTo(*panel.slot[0].iconImg, *panel.petImg);
    EXPECT_THAT(worn(), ElementsAre(might1, -1, -1, -1, -1)) << "put back";
    DragTo(*panel.slot[0].iconImg, *panel.item[0].bgImg);
    EXPECT_THAT(worn(), ElementsAre(0, -1, -1, -1, -1));
    EXPECT_EQ(Balance(might1), 2);

    // An answer fills the list again while a finger holds one of its sigils.
    const Vector2 from = *Ui::CenterOf(*panel.item[2].iconImg), to = *Ui::CenterOf(first);
    auto touch = [&](TouchPhase phase, Vector2 place) {
        Input::OnTouch(1, phase, place);
        hand.Wait(0.05);
    };
    touch(TouchPhase::Began, from);
    touch(TouchPhase::Moved, (from + to) * 0.5f);
    hand.Look("sigil-dragged");
    C2S_EquipPetSigil refused;
    refused.petId = "PetWolf";
    refused.sigilId = magic1;
    Send(refused);
    hand.Wait(0.3);
    touch(TouchPhase::Moved, to);
    hand.Look("sigil-above");
    touch(TouchPhase::Ended, to);
    hand.Wait(0.3);
    EXPECT_THAT(worn(), ElementsAre(might1, -1, -1, -1, -1));
}

TEST_F(PetsTest, ASteleBuysASigilOfTheThirdRank) {
    constexpr int stele = 2306;
    Give(stele, 1);
    Open("NewPetSigilExtractNotification");
    Press(Shown("exchangeBtn"));
    hand.Look("sigil-exchange");
    Press(Shown("showItem(Clone)"));
    hand.Look("sigil-exchange-one");
    Press(Shown("exchangeBtn", 1));
    Agree();
    EXPECT_EQ(Balance(stele), 0);
    EXPECT_EQ(Balance(3113), 1);
    EXPECT_EQ(user->materialDic[3113], 1);
}

TEST_F(PetsTest, TheBetterDrawIsFreeThenTakesTicketsThenDiamonds) {
    constexpr int ticket = 42;
    Give(ticket, 1);
    Give(diamond, 1000);
    const int before = Balance(diamond);
    Open("NewPetSigilExtractNotification");
    Press(Shown("mergeBtn", 1));
    hand.Wait(0.5);
    CloseRewards();
    EXPECT_EQ(Balance(ticket), 1);
    for (int diamonds : {before, before - 200}) {
        Press(Shown("mergeBtn", 1));
        Agree();
        CloseRewards();
        EXPECT_EQ(Balance(ticket), 0);
        EXPECT_EQ(Balance(diamond), diamonds);
    }
}

TEST_F(PetsTest, SigilsAreDrawnAndMadeIntoBetterOnes) {
    Open("NewPetSigilExtractNotification");
    hand.Look("sigil-draw");
    Press(Shown("mergeBtn"));
    hand.Wait(0.5);  // the first one is free: there is nothing to ask
    hand.Look("sigil-drawn");
    CloseRewards();
    hand.Look("sigil-draw-later");
    Press(Shown("mergeBtn"));
    Agree();
    CloseRewards();
    EXPECT_EQ(Balance(fluorite), 3000 - 150);
    EXPECT_EQ(user->newYearMoney, Balance(fluorite));
    Close("NewPetSigilExtractNotification");

    Give(might1, 12);
    auto& panel = ServedTest::Open<NewPetsGemEquipNotification>();
    Press(panel.tabBtn[1]);
    for (int i = 0; i < panel.item.Count(); i++) {
        if (panel.item[i].numTxt->text.size() == 2) Press(panel.item[i]);
    }
    hand.Look("sigil-craft");
    const int before = Balance(might2);
    Press(*panel.craftBtn);
    EXPECT_EQ(Balance(might2), before + 1);
    Press(*panel.allCraftBtn);
    hand.Look("sigil-craft-all");
    Press(Shown("allCraftBtn", 1));
    EXPECT_EQ(user->materialDic[might1], Balance(might1));
    EXPECT_LT(Balance(might1), 3);
    Press(*panel.collectBtn);
    hand.Look("sigil-collection");
}

}  // namespace
