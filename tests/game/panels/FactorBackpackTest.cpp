#include "engine/view/Input.h"
#include "game/panels/backpack/FactorBackpackNotification.h"
#include "tests/game/account/AccountFixture.h"

using namespace vobrk;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct FactorBackpackTest : AccountFixture {
    void SetUp() override {
        AccountFixture::SetUp();
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        user->newYearMoney = 500;
        user->materialDic = {{100, 260}, {1001, 5}, {1002, 1}, {1003, 2}, {1007, 2}, {1011, 1}, {42, 9}};
    }
    void Open(int tab) {
        UIPanelManager::ShowPanel("FactorBackpackNotification", tab);
        hand.Wait(1.2);
        panel = UIPanelManager::GetPanel<FactorBackpackNotification>();
    }
    void Press(const Widget& widget) { EXPECT_TRUE(hand.Press(widget)) << widget.Owner()->name; }
    void Press(const Elements& item) { Press(*item.Root()->GetComponent<Widget>()); }

    // --- The list
    BackpackView& List() { return *panel->backpackView; }
    std::vector<int> Listed() {
        std::vector<int> ids;
        for (int i = 0; i < List().Brilliance.Count(); i++) ids.push_back(List().Brilliance[i].ID);
        return ids;
    }
    void Split(int count) {
        Press(*List().decomposebtn);
        const auto requests = peer->Sent<C2S_SplitFactor>();
        ASSERT_FALSE(requests.empty());
        EXPECT_EQ(requests.back().factorNum, count);
        S2C_SplitFactor reply;
        reply.rtCode = 2001;
        reply.factorID = requests.back().factorID;
        reply.factorNum = count;
        reply.FactorFragmentNum = 10 * count;
        Receive(reply);
    }

    // --- The astrolabe
    AstrolabeView& Stars() { return *panel->astrolabeView; }
    void TellStars(int level, int filled, int inHand) {
        S2C_AstrolabeData state;
        state.rtCode = 2001;
        state.astrolabeLevel = level;
        state.primeFragmentnum = filled;
        state.FactorFragmentNum = inHand;
        Receive(state);
    }
    // A touch on the button that pours fragments.
    void Touch(TouchPhase phase, double seconds) {
        Input::OnTouch(1, phase, *Ui::CenterOf(*Stars().primebtn));
        hand.Wait(seconds);
    }
    void Tap() {
        Touch(TouchPhase::Began, 0.1);
        Touch(TouchPhase::Ended, 0.1);
    }
    std::vector<int> Poured() {
        std::vector<int> all;
        for (auto& request : peer->Sent<C2S_PrimeAstrolabe>()) all.push_back(request.primeFragmentnum);
        return all;
    }

    FactorBackpackNotification* panel = nullptr;
};

TEST_F(FactorBackpackTest, FactorsAreSplitIntoFragments) {
    Open(0);
    EXPECT_THAT(Listed(), ElementsAre(1011, 1007, 1003, 1002, 1001));
    hand.Look("backpack-list");
    Press(*List().decomposebtn);  // the chosen number is 0
    EXPECT_THAT(peer->Sent<C2S_SplitFactor>(), IsEmpty());

    // The selected factor stays selected when the order changes.
    Press(List().Brilliance[4]);
    Press(*List().sortbtn);
    EXPECT_THAT(Listed(), ElementsAre(1001, 1002, 1003, 1007, 1011));
    EXPECT_EQ(List().details->nameText->text, "晨露");
    Press(*List().maxbtn);
    EXPECT_EQ(List().getnum->text, "50");
    Press(*World::Find("reducebtn")->GetComponent<Widget>());
    Split(4);
    EXPECT_EQ(user->materialDic[1001], 1);
    EXPECT_EQ(user->materialDic[100], 300);
    EXPECT_EQ(List().decomposenum.Value(), 1);

    // When a factor is used up, the next one is selected. After the last one nothing is.
    Split(1);
    EXPECT_EQ(List().details->nameText->text, "轻羽");
    Press(List().Brilliance[3]);
    Press(*List().maxbtn);
    Split(1);
    EXPECT_THAT(Listed(), ElementsAre(1002, 1003, 1007));
    EXPECT_FALSE(List().factorexplanview.Object()->IsActive());

    List().dropdown->SetValue(4);
    EXPECT_THAT(Listed(), ElementsAre(1007));
    Press(*List().maxbtn);
    Press(*List().decomposebtn);
    Press(*List().decomposebtn);  // while the first one is on its way
    EXPECT_EQ(peer->Sent<C2S_SplitFactor>().size(), 4u);
    Receive(S2C_SplitFactor());  // refused
    EXPECT_EQ(user->materialDic[1007], 2);

    // A late answer doesn't change what is selected by then.
    Press(*List().decomposebtn);
    List().dropdown->SetValue(2);
    S2C_SplitFactor late;
    late.rtCode = 2001;
    late.factorID = 1007;
    late.factorNum = 2;
    Receive(late);
    EXPECT_EQ(List().details->nameText->text, "锋芒");
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(FactorBackpackTest, FragmentsLightThePlatesOfTheAstrolabe) {
    Open(1);
    Tap();
    EXPECT_THAT(Poured(), IsEmpty());  // the server hasn't told the state yet
    TellStars(2, 0, 260);
    hand.Look("backpack-astrolabe");
    Tap();
    Tap();  // before the answer
    EXPECT_THAT(Poured(), ElementsAre(1, 1));
    TellStars(2, 2, 258);

    Touch(TouchPhase::Began, 2);
    EXPECT_EQ(Stars().slidertext->text, "200/200");
    EXPECT_THAT(Poured(), ElementsAre(1, 1, 198));
    TellStars(3, 0, 60);
    hand.Wait(0.2);
    EXPECT_TRUE(Stars().StarPlateArray[2].broken.Object()->IsActive());
    hand.Look("backpack-star");
    Touch(TouchPhase::Ended, 0.7);
    EXPECT_TRUE(Stars().StarPlateArray[2].open.Object()->IsActive());
    EXPECT_EQ(user->astrolabeLevel, 3);
    EXPECT_EQ(user->materialDic[100], 60);

    // If the panel closes while the button is held, the pouring ends.
    Touch(TouchPhase::Began, 0.1);
    panel->Hide();
    hand.Wait(1);
    Input::OnTouch(1, TouchPhase::Ended, {});
    hand.Wait(0.1);
    EXPECT_EQ(Poured().size(), 3u);

    // The answer to what was poured before still updates the account.
    const size_t asked = peer->Sent<C2S_AstrolabeData>().size();
    Receive(S2C_PrimeAstrolabe());
    EXPECT_EQ(peer->Sent<C2S_AstrolabeData>().size(), asked + 1);

    Open(1);
    TellStars(3, 0, 0);
    Touch(TouchPhase::Began, 0.1);
    EXPECT_TRUE(Stars().StarPlateArray[3].Text.Object()->IsActive());
    Touch(TouchPhase::Ended, 0.1);
    EXPECT_FALSE(Stars().StarPlateArray[3].Text.Object()->IsActive());
    TellStars(6, 1000, 0);
    hand.Wait(0.2);
    hand.Look("backpack-chest");
    Press(*Stars().centerbox->boxbtn);
    EXPECT_EQ(peer->Sent<C2S_OpenBox>().at(0).boxID, 100001);
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(FactorBackpackTest, EggsHoldFactors) {
    Open(3);
    hand.Look("backpack-eggs-unknown");
    EXPECT_FALSE(panel->smashEggView->EggArray[0].BuyBtn.Object()->IsActive());  // the price isn't known yet
    S2C_Smashegg board;
    board.rtCode = 2001;
    board.price = 60;
    board.Timeleft = 40000;
    board.smashIndexArray = std::vector{1, 6};
    board.factorIdArray = std::vector{1007, 1002};
    Receive(board);
    hand.Wait(0.2);
    EXPECT_EQ(panel->smashEggView->timetext->text, "11小时6分钟");
    hand.Look("backpack-eggs");

    SmashEggView::Egg& egg = panel->smashEggView->EggArray[2];
    auto smash = [&] {
        Press(*egg.BuyBtn);
        hand.Wait(0.4);
        Press(*World::Find("confirmBtn")->GetComponent<Widget>());
    };
    smash();
    EXPECT_EQ(peer->Sent<C2S_FactorData>().at(0).smashIndex, 2);
    EXPECT_FALSE(panel->smashEggView->EggArray[0].BuyBtn.Object()->IsActive());
    user->newYearMoney = 1000;  // bought meanwhile
    S2C_FactorData drawn;
    drawn.rtCode = 2001;
    drawn.eggIndex = 2;
    drawn.factorID = 1003;
    Receive(drawn);
    EXPECT_EQ(user->newYearMoney, 940);
    EXPECT_EQ(user->materialDic[1003], 3);  // before it is seen: the scene may change
    hand.Wait(0.35);
    hand.Look("backpack-hammer");
    EXPECT_FALSE(UIPanelManager::HasPanel("NewOpenGetItemsNotification"));
    hand.Wait(1);
    EXPECT_TRUE(UIPanelManager::HasPanel("NewOpenGetItemsNotification"));
    EXPECT_TRUE(egg.factor.Object()->IsActive());

    // A player who has left the page meanwhile gets the factor, too.
    panel->OnClickBtn(0);
    const size_t asked = peer->Sent<C2S_Smashegg>().size();
    Receive(drawn);
    EXPECT_EQ(user->materialDic[1003], 4);
    EXPECT_EQ(peer->Sent<C2S_Smashegg>().size(), asked + 1);  // asks when the next egg is free
    EXPECT_THAT(errors, IsEmpty());
}

TEST_F(FactorBackpackTest, AnEggIsntBoughtAfterItsPanelIsGone) {
    Open(3);
    S2C_Smashegg board;
    board.rtCode = 2001;
    board.price = 60;
    Receive(board);
    hand.Wait(0.2);
    Press(*panel->smashEggView->EggArray[2].BuyBtn);
    hand.Wait(0.4);
    panel->Hide(true);
    hand.Wait(0.5);
    Press(*World::Find("confirmBtn")->GetComponent<Widget>());
    EXPECT_THAT(peer->Sent<C2S_FactorData>(), IsEmpty());
}

TEST_F(FactorBackpackTest, SaysWhereFactorsComeFrom) {
    user->materialDic.clear();
    Open(0);
    hand.Look("backpack-none");
    EXPECT_NE(Ui::Dump().find("去砸开一颗蛋吧"), std::string::npos);
    Press(*panel->closeBtn);
    hand.Wait(0.5);
    EXPECT_FALSE(panel->IsShow());
}

}  // namespace
