#pragma once
#include "engine/ui/Elements.h"
#include "engine/ui/Tween.h"
#include "game/core/EventBehaviour.h"

namespace vobrk {

// How much the account has of a currency or material, in a bar or beside a price. The layout says which one,
// so panels need no code for it:
//     {"use": "^^MoneyUI.prefab", "set": {"MoneyUI": {"moneyType": 4}}}
class MoneyUI : public EventBehaviour, public Elements {
public:
    EL(Label, moneyText);
    EL(Image, moneyImage);

    void SetMoneyType(int moneyType, int spriteType = 0, bool dontSetTextColor = false);

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    std::string ChangeEvent() const;
    void OnMoneyChange();
    void ShowAmount();

    int moneyType = -1;  // -1: the panel calls SetMoneyType
    float letterSize = 0;
    TweenPtr pulse;
};

}  // namespace vobrk
