#pragma once
#include "engine/ui/Elements.h"
#include "game/panels/kit/Awaited.h"

namespace vobrk {

struct NewHunterItemConfigRow;

// The conditions for the next rank, each with a button that leads there. When all are met, a button for the
// promotion instead.
class PromotionBox : public Elements {
public:
    struct HunterMissionObj : Elements {
        EL(Label, content);
        EL(Image, Finish);
        EL(Button, gotobtn);
        EL(Image, red);

        void UpdateHuntingMission(const NewHunterItemConfigRow& row);
    };
    EL(Image, HunterLevelBG);
    Element<Button> hunterLevelBtn{*this, "HunterLevelBG/BoxBtn"};
    Numbered<HunterMissionObj> MissionItem{*this, "MissionItem", 3};
    EL(Box, FinshUpLevel);
    Element<Button> finishUpLevelBtn{*this, "FinshUpLevel/BoxBtn"};

    void UpdateHunterMission();

private:
    Awaited promotion;
};

}  // namespace vobrk
