#include "game/panels/kit/MoneyUI.h"

#include <algorithm>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/world/FieldReader.h"
#include "game/account/money/Money.h"
#include "game/account/money/Prices.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Materials.h"
#include "game/core/EventName.h"
#include "game/ui/UIColors.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<MoneyUI> registered;
}

void MoneyUI::ReadFields(FieldReader& reader) { reader.Read("moneyType", moneyType); }

void MoneyUI::Awake() {
    BindElements(Owner());
    letterSize = moneyText->style.size;
    if (moneyType != -1) SetMoneyType(moneyType);
    // A login changes all balances at once, without an event for each.
    AddListener(EventName::UserDataEvent::OnS2CLogin, Listener<>([this] {
                    if (moneyType != -1) OnMoneyChange();
                }));
}

void MoneyUI::SetMoneyType(int newType, int spriteType, bool dontSetTextColor) {
    if (!MaterialConfig::Instance->ContainsKey(newType))
        return Log::Error("{0} 不存在材料ID：{1}", Owner()->name, newType);
    RemoveListener(ChangeEvent());
    moneyType = newType;
    AddListener(ChangeEvent(), On(this, &MoneyUI::OnMoneyChange));
    UIUtils::SetMoneySpriteNew(*moneyImage, moneyType, spriteType);
    UIUtils::SetItemTipsBtn(*moneyImage, moneyType, "", false, TipsPosition::Down);
    if (!dontSetTextColor) moneyText->textColor = UIUtils::GetMoneyColorNew(moneyType);
    moneyText->style.outlineColor = Utils::EdgeOf(moneyText->textColor);
    ShowAmount();
}

std::string MoneyUI::ChangeEvent() const {
    return Text("{0}_{1}", EventName::UserDataEvent::OnMoneyChange, moneyType);
}

void MoneyUI::OnMoneyChange() {
    const std::string before = moneyText->text;
    ShowAmount();
    // The goods of a chest arrive one by one within a moment, but the number should jump only once.
    if (moneyText->text != before && !(pulse && pulse->IsPlaying()))
        pulse = Animate::PunchScale(*moneyText.Object(), {0.2f, 0.2f}, 0.3f, 3);
}

void MoneyUI::ShowAmount() {
    const int amount = Utils::GetMoneyNum(moneyType);
    moneyText->text = std::to_string(amount);
    // A number without its last digit would look like another number.
    moneyText->style.size = letterSize;
    moneyText->style.size *= std::min(1.0f, moneyText->Size().x / moneyText->PreferredWidth());
    if (moneyType == static_cast<int>(MoneyType::Vouchers)) Owner()->SetActive(amount > 0);
}

}  // namespace vobrk
