#pragma once
#include "engine/ui/ScrollRect.h"
#include "game/config/tables/PlayerLevels.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// All hunter ranks: a flag for each, with what the rank opens and its chest, and a mark at the account's own
// rank.
class HuntingNotification : public BaseUIPanel {
public:
    static constexpr auto Frame = Page;

    struct Flag : Elements {
        EL(Button, FlagBar);
        EL(Image, bgLight);
        EL(Image, lightImg);
        EL(Image, progress);
        EL(Image, levelnum);
        EL(Label, Huntleveltext);
        Numbered<Label> unlock{*this, "unlock", 3};
        EL(Button, boxbtn);
        EL(Label, boxTxt);
        EL(Image, btnImg);
        EL(Image, hook);
        EL(Label, promotion);
        EL(Image, fingerRect);
        EL(Box, redImage);

        void Show(const NewHunterConfigRow& row, int ownRank);
        void Press();

        int rank = 0;  // a key of NewHunterConfig
    };
    struct Point : Elements {};

    EL(ScrollRect, scrollRect);
    Rows<Flag> flag{*this, "flag"};
    EL(Box, end);  // free space, so that a notch doesn't cover the last flag
    EL(Box, curLevelImageRect);
    EL(Label, CurLevel);
    Rows<Point> point{*this, "point"};

    void OnClickTask(int index);  // does the same as pressing that flag

protected:
    void Awake() override;
    void OnShow() override;

private:
    void ShowRanks();
    void ShowOwnRank();
    void MoveToOwnRank();
};

}  // namespace vobrk
