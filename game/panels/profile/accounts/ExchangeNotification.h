#pragma once
#include "engine/ui/InputField.h"
#include "game/protocol/messages/ShopMessages.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Players type gift codes here.
class ExchangeNotification : public BaseUIPanel {
public:
    EL(InputField, inputText);
    EL(Button, ExchangeBtn);
    EL(Button, closeBtn);

    static void TellOf(const S2C_Exchange& reply);  // shows the result

protected:
    void Awake() override;
    void OnShow() override;
};

}  // namespace vobrk
