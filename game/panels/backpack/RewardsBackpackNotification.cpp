#include "game/panels/backpack/EpitaphSpaceView.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Tabs.h"

namespace vobrk {

namespace {

// The boxes that a player hasn't opened yet: those that last, and those that expire.
class RewardsBackpackNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    EL(Button, closeBtn);
    EL(Button, limitItemBoxBtn);
    EL(Button, foreverItemBoxBtn);
    EL(Button, collapseBtn);
    SubPanel<EpitaphSpaceView> epitaphSpaceView{*this, "ChildView1"};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        tabs.SetButtons({limitItemBoxBtn.Get(), foreverItemBoxBtn.Get()});
        tabs.onSelect = [this](int) { ShowTab(); };
        collapseBtn->AddClick([this] {
            collapseState = !collapseState;
            ShowTab();
        });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        epitaphSpaceView.Object()->SetActive(true);
        tabs.Select(0);
    }

private:
    void ShowTab() {
        const bool isLimited = tabs.Selected() == 0;
        collapseBtn->SetActive(isLimited);
        epitaphSpaceView->Show(isLimited ? EpitaphSpaceView::Limited : EpitaphSpaceView::Forever,
                               isLimited && collapseState);
    }

    Tabs tabs;
    bool collapseState = false;
};
const PanelClass<RewardsBackpackNotification> registered;

}  // namespace

}  // namespace vobrk
