#include "game/panels/shop/ActivityInfoNotification.h"

#include "engine/base/Kinds.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Tasks.h"
#include "game/core/TextUtils.h"
#include "game/protocol/ApiMessage.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<ActivityInfoNotification> registered;
}

void ActivityInfoNotification::Awake() {
    HubView::Awake();
    OnReply<S2C_OpenExchangeView>([this](const S2C_OpenExchangeView& reply) {
        ShowWares(reply.rtCode == ApiMessage::Success ? reply.remainNum : BaseProtocol::Ints());
    });
    OnReply<S2C_ActivityExchange>([this](const S2C_ActivityExchange& reply) {
        if (reply.rtCode != ApiMessage::Success) return ShowActivity(currentID);  // bought elsewhere
        Report(reply);
        if (asked.taskId == currentID) ShowWares(reply.remainNum);
    });
}

void ActivityInfoNotification::ShowActivity(int id) {
    currentID = id;
    C2S_OpenExchangeView request;
    request.taskId = id;
    Send(request);
}

void ActivityInfoNotification::ShowWares(const BaseProtocol::Ints& left) {
    const auto* row = TaskConfig::Instance->TryGet(currentID);
    const bool isOpen = row && !left.empty();
    noneText->SetActive(!isOpen);
    exchangeObj->SetActive(isOpen);
    if (!isOpen || left.size() != row->Type.size()) return;  // a late answer may be for the last event
    activityBg->SetSprite(row->BackgroundUISprite);
    topDes->text = row->Translate(row->MoneyIntroduce_TxLocalize);
    warnText->text = row->Translate(row->WarnIntroduce_TxLocalize);
    const auto goods = RewardsOf(row->Type, row->Config, row->Num);
    exchangeItem.Fill(left, [&](Ware& ware, int num, int index) {
        const auto place = static_cast<size_t>(index);
        const int moneyType = row->NeedNumType.at(place), price = row->NeedNum.at(place);
        ware.Show(goods.at(place), moneyType, price, num > 0, Utils::FormatTerm("ActivityRemainNum", num));
        ware.Buys<S2C_ActivityExchange>(exchange, moneyType, price,
                                        [this, id = currentID, index] { return Purchase(id, index); });
        ware.buyBtn->interactable = num > 0;
    });
}

// Empty if the page shows another event by now.
std::optional<C2S_ActivityExchange> ActivityInfoNotification::Purchase(int id, int ware) {
    if (id != currentID) return {};
    asked.taskId = id;
    asked.exchangeIndex = ware;
    asked.exchangeNum = 1;
    return asked;
}

void ActivityInfoNotification::Report(const S2C_ActivityExchange& reply) const {
    LogManager::LogEventToServer(
        20009, {"0", std::to_string(asked.taskId), Join(reply.typeArray, ";"), Join(reply.configArray, ";"),
                Join(reply.numArray, ";"), std::to_string(asked.exchangeIndex)});
    LogManager::LogByMaterialType(reply.typeArray, reply.numArray, {7, 7, 4, 4});
}

}  // namespace vobrk
