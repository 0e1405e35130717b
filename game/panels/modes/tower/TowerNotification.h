#pragma once
#include "game/panels/modes/tower/TowerPages.h"

namespace vobrk {

// The weekly tower, which one to four players climb together.
class TowerNotification : public TowerPages {
public:
    TowerNotification();

    Numbered<Button> tapBtn{*this, "TapBtn", 3};

protected:
    void Awake() override;

private:
    Period ReadPeriod() const override;
    void AskRanking() override;
    void AskBoxes() override;
    void OpenBox(int box) override;

    Tabs tabs;
    int curTapBtnIndex = 0;
};

}  // namespace vobrk
