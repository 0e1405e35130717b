#pragma once
#include "engine/ui/Tween.h"
#include "game/panels/kit/PriceButton.h"
#include "game/panels/looks/LookItem.h"
#include "game/protocol/messages/LoadoutMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

struct BirthAndEesurrectionEffectConfigRow;

// The effects with which the player appears and comes back to life, shown on the hero. Some are for sale.
class BirthEffectSubPanel : public BaseSubPanel {
public:
    Rows<LookItem> effectItem{*this, "effectItem"};
    EL(Image, birthCharacterImg);
    EL(Image, reliveCharacterImg);
    EL(Image, birthEffect);
    EL(Image, reliveEffect);
    EL(Image, limitedImg);  // the shown effect is owned only for some time
    EL(Label, tipTxt);
    EL(Button, changeBtn);
    Group<PriceButton> buyBtn{*this, "buyBtn"};

    MyRoleData hero;

protected:
    void Awake() override;
    void OnShow() override;
    void OnHide() override;
    void UpdateByReconnect() override { ShowItems(); }

private:
    const BirthAndEesurrectionEffectConfigRow* Shown() const;
    void Select(const std::string& id);
    void ShowItems();
    void Preview();

    std::string shown;  // an id
    Awaited changing;
    TweenPtr preview;
};

// The trails behind the player.
class TrailEffectSubPanel : public BaseSubPanel {
public:
    Rows<LookItem> trailItem{*this, "trailItem"};
    EL(Image, trailCharacterImg);
    EL(Label, trailTipTxt);
    EL(Button, trailChangeBtn);
    EL(Button, tryBtn);

    MyRoleData hero;

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { ShowItems(); }

private:
    void ShowItems();

    std::string shown;  // an id
    Awaited changing;
};

}  // namespace vobrk
