#pragma once
#include "game/panels/season/SeasonSystemUtils.h"

namespace vobrk {

// The relics that a season features. All pages show the same one.
class RelicShowcase : public Elements {
public:
    void Show();

private:
    struct Page : Elements {
        EL(Image, Select);
    };
    EL(Image, relicsIcon);
    EL(Label, relicsName);
    EL(Label, describtion);
    EL(Label, effectText);
    EL(Button, leftBtn);
    EL(Button, rightBtn);
    Rows<Page> page{*this, "page"};

    void Turn(int by);

    static inline int shown = 0;
};

}  // namespace vobrk
