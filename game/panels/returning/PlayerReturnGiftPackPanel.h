#pragma once
#include "game/panels/kit/GiftPack.h"
#include "game/protocol/messages/PlayerReturnMessages.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// Packs that are only for players who have come back.
class PlayerReturnGiftPackPanel : public BaseSubPanel {
public:
    Rows<GiftPack> giftItem{*this, "giftItem"};

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { OnShow(); }  // a new week brings new ones
};

}  // namespace vobrk
