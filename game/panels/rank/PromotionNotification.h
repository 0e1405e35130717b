#pragma once
#include "game/config/tables/PlayerLevels.h"
#include "game/panels/kit/Awaited.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The conditions for a rank, each with a button that leads there. When all are met, the player can be
// promoted here.
class PromotionNotification : public BaseUIPanel {
public:
    struct PromotionItem : Elements {
        EL(Image, icon);
        EL(Label, content);
        EL(Label, Finish);
        EL(Button, gotobtn);
    };
    EL(Image, progress);
    EL(Image, levelnum);
    EL(Label, level);
    EL(Image, lightImg);
    EL(Image, bgLightImg);
    Rows<PromotionItem> Item{*this, "Item"};
    EL(Button, upgrade);
    EL(Image, Finger);
    EL(Label, IsFinish);

    void ShowWithParams(const NewHunterConfigRow& row);

    // For lessons.
    void GuideClickUpgradeBtn();
    void HidePanel() { Hide(); }

protected:
    void Awake() override;
    void OnShow() override;

private:
    void ShowRank();
    void ShowState();

    int rank = 0;  // a key of NewHunterConfig
    Awaited promotion;
};

}  // namespace vobrk
