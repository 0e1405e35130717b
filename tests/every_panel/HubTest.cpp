#include "game/panels/hub/HuntingActivityNotification.h"
#include "service/Growth.h"
#include "tests/every_panel/ServedPeer.h"

using namespace vobrk;

namespace {

// The activity hub and its pages, with the service behind them.
class HubTest : public AccountFixture {
protected:
    void SetUp() override {
        if (const char* art = std::getenv("VOBRK_ART")) AssetPackage::Default().AddFolder(art);
        AccountFixture::SetUp();
        auto served = std::make_unique<ServedPeer>(service);
        server = served.get();
        QuillonNetwork::networkingPeer = std::move(served);
        QuillonNetwork::CustomInit();
        server->Enter("guest");
        hand.Wait(0.1);
    }
    void Open(int page) {
        UIPanelManager::ShowPanel("HuntingActivityNotification", page, 0);
        hand.Wait(0.3);
    }
    void PassDays(int days) {
        now += days * 86'400'000ll;
        CloseAll();
        service.SendAccount(*service.FindSession(server->LocalPlayer->UserId), ApiMessage::Success);
        hand.Wait(0.1);
    }
    static void CloseAll() {
        for (BaseUIPanel* shown : World::FindComponents<BaseUIPanel>())
            if (shown->IsShow() && shown->GetNotification()) shown->Hide(true);
    }
    template <class T = Widget>
    static T* Find(const std::string& name) {
        for (T* widget : World::FindComponents<T>())
            if (widget->Owner()->name == name && Ui::CenterOf(*widget)) return widget;
        return nullptr;
    }

    int64_t now = 1'798'416'000'000;  // a Monday
    Service service{{.file = "", .now = [this] { return now; }}};
    ServedPeer* server = nullptr;
};

TEST_F(HubTest, GivesSevenGiftsOnSevenDaysWhateverTheyAre) {
    Open(1);
    for (int day = 1; day <= 7; day++) {
        const int diamonds = user->diamond, stars = user->starNum;
        for (int i = 0; i < 2; i++) hand.Press(*Find("signBtn"));
        hand.Wait(0.2);
        EXPECT_EQ(user->finishDailySign, day);
        EXPECT_EQ(user->diamond - diamonds, day == 1 ? 100 : day == 5 ? 200 : 0);
        EXPECT_EQ(user->starNum - stars, day == 2 || day == 7 ? 5 : 0);
        hand.Look("seven-days-" + std::to_string(day));
        PassDays(day == 3 ? 4 : 1);  // one may stay away
        Open(1);
    }
    EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(HubTest, ShowsEachPageThatIsThere) {
    service.Step([this] { OpenEverything(service, server->LocalPlayer->UserId); });
    PassDays(0);
    for (int page = 0; page < 30; page++) {
        if (!HubPage::Of(page).IsBuilt()) continue;
        Open(page);
        hand.Look("hub-" + std::to_string(page));
    }
    EXPECT_THAT(errors, testing::IsEmpty());
}

}  // namespace
