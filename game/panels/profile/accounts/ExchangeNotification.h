#pragma once
#include "engine/ui/InputField.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Takes a code that players have found somewhere.
class ExchangeNotification : public BaseUIPanel {
public:
    EL(InputField, inputText);
    EL(Button, ExchangeBtn);
    EL(Button, closeBtn);

    static void TellOf(const S2C_Exchange& reply);  // how it went

protected:
    void Awake() override;
    void OnShow() override;
};

}  // namespace vobrk
