#include "game/panels/profile/accounts/ExchangeNotification.h"

#include <map>

#include "game/account/Send.h"
#include "game/protocol/ApiMessage.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"

namespace vobrk {

static const PanelClass<ExchangeNotification> registered;

void ExchangeNotification::TellOf(const S2C_Exchange& reply) {
    static const std::map<int, const char*> texts{{4061, "Exchange1"},
                                                  {4062, "Exchange2"},
                                                  {4063, "Exchange3"},
                                                  {4065, "兑换码兑换次数不足"},
                                                  {4066, "已领取相同类型的兑换码"},
                                                  {4067, "不符合兑换码的所属渠道"}};
    if (reply.rtCode == ApiMessage::Success && reply.IsExchange) Toast("ExchangeSuccess");
    if (auto text = texts.find(reply.rtCode); text != texts.end()) Toast(text->second);
}

void ExchangeNotification::Awake() {
    BaseUIPanel::Awake();
    OnReply<S2C_Exchange>(&ExchangeNotification::TellOf);
    ExchangeBtn->SetClick([this] {
        if (inputText->text.empty()) return Toast("请输入正确兑换码");
        C2S_Exchange request;
        request.ExchangeCode = inputText->text;
        Send(request);
    });
}

void ExchangeNotification::OnShow() {
    BaseUIPanel::OnShow();
    inputText->SetText("");
}

}  // namespace vobrk
