#pragma once
#include <vector>

#include "engine/ui/Slider.h"
#include "game/hud/boss/BossHPColorChange.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class PropertyHolder;
struct PropertyConfigRow;

// A health bar for every living boss, in the order in which they came.
class BossHpGrid : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void Update() override;

private:
    struct Bar : Elements {
        EL(Slider, sFakeBar);
        EL(Slider, hpSlider);
        EL(Image, hpBarEffect);  // flashes when a layer is lost or won
        EL(Image, headIcon);
        EL(Label, nameText);
        EL(Label, countTxt);  // the layers left
        int shownIndex = 0;
        void Show(const BossHPColorChange& hp);
    };
    Rows<Bar> bossBar{*this, "bossBar"};

    struct Boss {
        LifeRef<PropertyHolder> holder;
        int index;
        BossHPColorChange hp;
    };
    void OnCharacterCreate(PropertyHolder* holder);
    void OnCharacterDestroy(int holderIndex);
    void ShowVersus(const PropertyConfigRow& row);
    void ShowBosses();
    static BossHPColorChange BarOf(const PropertyHolder& boss);

    std::vector<Boss> bossHolderList;
};

}  // namespace vobrk
