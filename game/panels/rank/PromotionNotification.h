#pragma once
#include "game/config/tables/PlayerLevels.h"
#include "game/panels/kit/Awaited.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// What a rank asks for, with the ways there, and the promotion once all of it is done.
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

    // For the guides.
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
