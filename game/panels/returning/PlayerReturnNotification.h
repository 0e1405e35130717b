#pragma once
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/Pages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Gifts and tasks for players who come back after a long time, with a page for each. They end after some
// time.
class PlayerReturnNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    EL(Button, closeBtn);
    EL(Countdown, countDown);
    Pages pages{*this, "pageTab", "pages"};

    static void HideMainView();  // for buttons that lead to other panels

protected:
    void Awake() override;
    void OnShow() override;

private:
    void OnCloseBtnClick();
    void ShowTimeLeft();
    void End();

    bool wasOpened = false;
};

}  // namespace vobrk
