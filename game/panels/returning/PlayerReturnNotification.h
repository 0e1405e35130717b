#pragma once
#include "game/panels/kit/Countdown.h"
#include "game/panels/kit/Pages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// What waits for players who come back after a while, as long as it is there: a page for each thing.
class PlayerReturnNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    EL(Button, closeBtn);
    EL(Countdown, countDown);
    Pages pages{*this, "pageTab", "pages"};

    static void HideMainView();  // for pages that lead elsewhere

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
