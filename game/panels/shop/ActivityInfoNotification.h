#pragma once
#include "game/panels/hub/HubView.h"
#include "game/panels/kit/Ware.h"
#include "game/protocol/messages/ShopMessages.h"

namespace vobrk {

// The shop of an event, which has a currency of its own. A page of the activity hub, which names the event
// and shows the balance.
class ActivityInfoNotification : public HubView {
public:
    EL(Box, exchangeObj);
    EL(Image, activityBg);
    EL(Label, topDes);
    EL(Label, warnText);
    EL(Label, noneText);  // says that the event is over
    Rows<Ware> exchangeItem{*this, "exchangeItem"};

    void ShowActivity(int id) override;  // a key of TaskConfig

protected:
    void Awake() override;
    void UpdateByReconnect() override { ShowActivity(currentID); }

private:
    void ShowWares(const BaseProtocol::Ints& left);
    std::optional<C2S_ActivityExchange> Purchase(int id, int ware);
    void Report(const S2C_ActivityExchange& reply) const;

    int currentID = 0;
    C2S_ActivityExchange asked;  // the last request
    Awaited exchange;
};

}  // namespace vobrk
