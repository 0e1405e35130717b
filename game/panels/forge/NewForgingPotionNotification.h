#pragma once
#include "game/panels/forge/ForgePanel.h"

namespace vobrk {

// Potions that work from the start of the next run.
class NewForgingPotionNotification : public ForgePanel {
public:
    struct PotionItem : Elements {
        EL(Image, light);
        EL(Image, icon);
        EL(Label, name);
        EL(Label, isrefin);
        EL(Image, Lock);
    };
    Rows<PotionItem> potionItem{*this, "potionItem"};
    EL(Image, potionIcon);
    EL(Label, potionNameText);
    EL(Label, explan);

    NewForgingPotionNotification();

protected:
    void OnShow() override;
    bool HasRoom() override;
    std::vector<std::string> Ready() const override;

private:
    void OnClickPotionBtn(int index);

    std::vector<const ForgingConfigRow*> BottleRows;
};

}  // namespace vobrk
