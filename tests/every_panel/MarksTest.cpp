#include "game/panels/shop/NewStoreItemInfoNotification.h"
#include "game/panels/shop/NewStoreNotification.h"
#include "game/ui/marks/RedDotManager.h"
#include "tests/every_panel/ServedTest.h"

using namespace vobrk;

namespace {

class MarksTest : public ServedTest {
protected:
    bool IsOn(std::string_view mark) {
        hand.Wait(2);  // the trees of marks are checked one after another
        return RedDotManager::GetNode(mark)->active();
    }
    void Sleep(int days) {
        ahead += days * int64_t{86'400'000};
        service.Update();
    }
};

TEST_F(MarksTest, ComeWithANewDayInTheTown) {
    Enter();
    service.FindSession(Uid())->playSceneState = 0;
    auto& store = Open<NewStoreNotification>("MagicShop");
    Press(*store.showItem[0].buyBtn);
    Press(*UIPanelManager::GetPanel<NewStoreItemInfoNotification>()->buybtn);
    Agree();
    store.Hide();
    EXPECT_FALSE(IsOn("LobbyUI_Shop"));
    EXPECT_FALSE(IsOn("LobbyUI_Mail"));
    Sleep(2);
    EXPECT_TRUE(IsOn("LobbyUI_Shop"));
    EXPECT_TRUE(IsOn("LobbyUI_Mail"));
}

}  // namespace
