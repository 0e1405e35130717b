#pragma once
#include "engine/ui/Slider.h"
#include "engine/ui/Tween.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// How the local player is: life, shield, gold. The screen's rim reddens when something hurts.
class UIPlayerInfo : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override;
    void OnDestroy() override;

private:
    EL(Image, beHitRed);
    EL(Box, playerinfo);
    EL(Slider, hpslider);
    EL(Label, hptext);
    EL(Slider, shieldslider);
    EL(Label, shieldtext);
    EL(Box, hpInTown);
    EL(Box, shieldInTown);
    EL(Box, goldObj);
    EL(Image, goldIcon);
    EL(Label, goldText);
    EL(Button, exitPreviewBtn);

    void OnCharacterCreate(PropertyHolder* newHolder);
    void UpdateState(PropertyHolder* changed);
    void UpdateMoney() { goldText->text = std::to_string(holder->money()); }
    void OnHurt(const DamageParam&, int damage);
    void ChangeUIType(bool isNew) { playerinfo->SetActive(!isNew); }

    bool HasOnePointLeft() const;

    Ref<PropertyHolder> holder;  // from its first moment on
    TweenPtr flash;
};

}  // namespace vobrk
