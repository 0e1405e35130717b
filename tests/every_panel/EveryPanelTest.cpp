#include "game/config/HubPages.h"
#include "game/config/tables/LobbyShop.h"
#include "game/panels/hub/HubEntries.h"
#include "tests/TextFaults.h"
#include "tests/every_panel/PressedPanel.h"

using namespace vobrk;

namespace {

constexpr float smallestButton = 44;  // for a finger, on a frame of 1280 x 720
constexpr double fade = 0.3;          // longer than a panel takes to disappear

// Opens every panel of the account, looks at it and presses all its buttons, once and twice.
class EveryPanelTest : public PressedPanel {
protected:
    void VisitAll() {
        for (auto& [name, info] : PanelInfo::All()) Visit(name, info);
        PanelInfo hub = PanelInfo::All().at("HuntingActivityNotification");
        for (int page = 0; page < HubPages::Shop; page++) {
            hub.sample = PackPanelArgs(page, 0);
            if (HubPage::Of(page).Exists()) Visit("HuntingActivityNotification", hub);
        }
        PanelInfo store = PanelInfo::All().at("NewStoreNotification");
        for (auto& row : OutsideShopConfig::Instance->rowList()) {
            store.sample = PackPanelArgs(row.ID);
            Visit("NewStoreNotification", store);
        }
        EXPECT_TRUE(faults.empty()) << faults;
    }

private:
    void Visit(const std::string& name, const PanelInfo& info) {
        panel = name;
        button = "";
        Open(info);
        Inspect();
        // A day may begin while it is open.
        if (Session* session = service.FindSession(Uid())) service.SendAccount(*session, ApiMessage::Success);
        hand.Wait(0.1);
        Take();
        if (!IsOpen()) Open(info);  // its event may be over
        // Lists have many equal rows: one of each name is enough.
        std::set<std::string> pressed;
        for (size_t before = 0; PressAll(info, pressed), pressed.size() > before; before = pressed.size())
            Open(info);  // a list or page that opened may cover the rest
        for (Widget* widget : Buttons()) {
            const bool isBackground = widget->Size().x >= Widget::DesignSize.x;
            if (widget->interactable && !isBackground && !pressed.contains(KeyOf(*widget)))
                Blame(PathOf(*widget) + " lies beneath something");
        }
        CloseAll();
    }
    void PressAll(const PanelInfo& info, std::set<std::string>& pressed) {
        for (Uncover(); PressNext(pressed); Uncover()) {
            Take();
            if (!IsOpen()) Open(info);
            Inspect();
        }
    }
    void Uncover() {
        CloseAll(UIPanelManager::GetPanel(panel));
        hand.Wait(fade);
    }
    void Open(const PanelInfo& info) {
        CloseAll();
        hand.Wait(fade);
        UIPanelManager::ShowPanelWith(panel, info.sample);
        hand.Wait(0.3);
        Take();
    }

    bool IsSample(const std::string& text) const {
        return std::ranges::any_of(PanelInfo::All().at(panel).sample, [&](const std::any& value) {
            auto* sample = std::any_cast<std::string>(&value);
            return sample && *sample == text;
        });
    }

    void Inspect() {
        hand.Look(Text("{0}-{1}", panel, ++looks));
        for (Widget* widget : Buttons()) {
            const Vector2 size = widget->Size();
            if (std::min(size.x, size.y) < smallestButton)
                Blame(Text("{0} is {1} x {2}", PathOf(*widget), size.x, size.y));
        }
        for (Widget* widget : World::FindComponents<Widget>()) {
            if (widget->text.empty() || !Ui::CenterOf(*widget)) continue;
            const std::string fault = TextFaultOf(*widget);
            if (!fault.empty() && !IsSample(widget->text)) Blame(fault);
        }
    }

    void Blame(const std::string& fault) {
        if (known.insert(panel + fault).second) faults += Text("{0} {1}: {2}\n", panel, button, fault);
    }
    void Take() {
        for (const std::string& error : std::exchange(errors, {})) Blame(error);
    }

    int looks = 0;
    std::string faults;
    std::set<std::string> known;
};

TEST_F(EveryPanelTest, WithANewAccount) {
    Enter(false);
    VisitAll();
}

TEST_F(EveryPanelTest, WithAllThereIs) {
    Localisation::SetLanguage("English");
    Enter(true);
    VisitAll();
}

TEST_F(EveryPanelTest, WithoutAConnection) {
    Enter(true);
    server->Lose();
    VisitAll();
}

}  // namespace
