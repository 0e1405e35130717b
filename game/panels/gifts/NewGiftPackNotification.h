#pragma once
#include "game/panels/kit/Pages.h"

namespace vobrk {

// Everything that is sold as a pack, on four pages.
class NewGiftPackNotification : public BaseUIPanel {
public:
    enum Page { Recommended, Packs, Looks, Cards };

    EL(Button, closeBtn);
    Pages pages{*this, "pageTab", "pages"};

    // `second` is a tab of that page. `third` is a pack to show there, or the place of a smaller tab.
    void ShowWithParams(int page, int second, int third);

protected:
    void Awake() override;
    void OnShow() override;
};

}  // namespace vobrk
