#pragma once
#include "game/panels/forge/ForgePanel.h"
#include "game/ui/Tabs.h"
#include "game/ui/goods/WeaponStats.h"

namespace vobrk {

// The smith makes a weapon for the next run.
class NewForgingNotification : public ForgePanel {
public:
    struct TypeTab : Elements {
        EL(Image, TypeIcon);
        EL(Label, TypeNameText);
    };
    struct WeaponButton : Elements {
        EL(Image, Select);
        EL(Image, WeaponIcon);
        EL(Label, WeaponNameText);
        EL(Label, CanForgeText);
        EL(Image, Lock);
    };
    EL(Button, leftBtn);
    EL(Button, rightBtn);
    Rows<TypeTab> typeTab{*this, "typeTab"};
    Rows<WeaponButton> weaponItem{*this, "weaponItem"};
    EL(Image, weaponIcon);
    EL(Label, weaponNameText);
    EL(Label, weaponIntroText);
    Group<WeaponStats> weaponStats{*this, "weaponStats"};
    EL(Label, chargedMark);

    NewForgingNotification();

protected:
    void Awake() override;
    void OnShow() override;
    bool HasRoom() override;
    std::vector<std::string> Ready() const override;

private:
    std::vector<int> ShownTypes() const;
    void ShowPage(int newPage);
    void ShowType(int type);
    void OnClickWeaponBtn(int index);

    std::vector<int> types;
    std::vector<const ForgingConfigRow*> rows;  // of the chosen type
    int tabPage = 0;
    Tabs tabs;
};

}  // namespace vobrk
