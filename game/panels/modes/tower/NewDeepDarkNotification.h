#pragma once
#include "game/panels/modes/tower/TowerPages.h"

namespace vobrk {

// The deep dark, where players go down alone, floor by floor. They can leave the run and continue it later in
// the same week.
class NewDeepDarkNotification : public TowerPages {
public:
    NewDeepDarkNotification();

    void ShowWithParams(bool canEnter);
    void SetStartBtn();  // for a new run, or for the one that was left

protected:
    void Awake() override;

private:
    Period ReadPeriod() const override;
    void AskRanking() override;
    void AskBoxes() override;
    void OpenBox(int box) override;
    void ShowPage(int page) override;
    void UpdateByReconnect() override;
};

bool WasDeepDarkLeft();  // whether the run that the player left was in the deep dark
// The floor that this run has reached. The town above the first floor doesn't count.
int FloorOfDeepDarkSave();

}  // namespace vobrk
