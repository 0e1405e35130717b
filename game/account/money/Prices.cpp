#include "game/account/money/Prices.h"

#include "engine/assets/Localisation.h"
#include "game/account/money/Money.h"
#include "game/config/MoneyType.h"
#include "game/config/tables/Skins.h"
#include "game/core/TextUtils.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/dialogs/Confirm.h"
#include "game/ui/goods/Goods.h"

namespace vobrk {

namespace {

using Utils::GetTranslationSafely;

constexpr int magicShopMoney = 1200;

std::string NameOf(int moneyType) {
    if (auto goods = UIUtils::FindGoods(moneyType, "")) return goods->name;
    Log::Error("没有该类型的MoneyType {0}", moneyType);
    return "";
}

// "Buy Petals? Price: Diamonds x380"
std::string QuestionOf(const std::vector<int>& moneyType, const std::vector<int>& money,
                       const std::string& what) {
    std::string costs;
    for (size_t i = 0; i < moneyType.size(); i++) {
        if (money.at(i) <= 0) continue;
        costs +=
            (costs.empty() ? "" : " + ") + Utils::FormatTerm("数量与名字", money[i], NameOf(moneyType[i]));
    }
    if (costs.empty()) return Utils::FormatTerm("确定免费{0}吗", what);
    return Utils::FormatTerm("确定花费{0}{1}吗", Utils::ColorText(costs, Utils::Int2Color(0xFFE096)), what);
}

std::string CostInColor(int moneyType, int costNum, bool needSetMoneyColor) {
    return Utils::ColorText(std::to_string(costNum),
                            needSetMoneyColor ? UIUtils::GetMoneyColorNew(moneyType) : Color());
}

void ShowCost(Widget& text, const std::string& cost) {
    text.style.isRich = true;  // a button's own text isn't
    UIUtils::OutlinePrice(text);
    text.text = cost;
}

void OfferShop(int moneyType) {
    Confirm(NameOf(moneyType) + GetTranslationSafely("不足") + GetTranslationSafely("CardRewardShopTip"),
            [] { UIPanelManager::ShowPanel("NewStoreNotification", "MagicShop"); });
}

}  // namespace

void UIUtils::OutlinePrice(Widget& price) {
    price.style.outline = 2;
    price.style.outlineColor = {0.03f, 0.04f, 0.09f};
}

void UIUtils::SetMoneySpriteNew(Widget& moneyImage, int moneyType, int spriteType) {
    if (auto goods = FindGoods(moneyType, "", spriteType)) moneyImage.SetSprite(goods->icon);
}

void UIUtils::SetMoneyTextNameAndColorNew(Widget& text, int moneyType) {
    text.text = NameOf(moneyType);
    text.textColor = GetMoneyColorNew(moneyType);
}

void UIUtils::SetMoneyCostTextNew(Widget& text, int moneyType, int costNum, bool needSetMoneyColor) {
    const int owned = Utils::GetMoneyNum(moneyType);
    ShowCost(text, Utils::ColorText(std::to_string(owned),
                                    Utils::Int2Color(owned < costNum ? 0xFF050B : 0xF7C323)) +
                       "/" + CostInColor(moneyType, costNum, needSetMoneyColor));
}

void UIUtils::SetMoneyCostTextNew1(Widget& text, int moneyType, int costNum, bool needSetMoneyColor) {
    ShowCost(text, CostInColor(moneyType, costNum, needSetMoneyColor));
}

void UIUtils::ShowToastMoneyNotEnough(int moneyType) {
    const std::string name = NameOf(moneyType);
    if (name.empty()) return;
    const auto source = Localisation::Translate(Text("来源/{0}", moneyType));
    UIPanelManager::ShowToast(name + GetTranslationSafely("不足") + source.value_or(""));
}

bool UIUtils::ShowToastIfEnoughToBuy(int moneyType, int money) {
    if (moneyType == static_cast<int>(MoneyType::None)) {
        Toast("限特殊活动获取");
        return false;
    }
    if (Utils::IsMoneyEnough(moneyType, money)) return true;
    ShowToastMoneyNotEnough(moneyType);
    return false;
}

void UIUtils::ShowToastToBuy(int moneyType, int money, std::function<void()> onConfirm,
                             const std::string& what) {
    ShowMoreToastToBuy({moneyType}, {money}, std::move(onConfirm), what);
}

void UIUtils::ShowMoreToastToBuy(const std::vector<int>& moneyType, const std::vector<int>& money,
                                 std::function<void()> onConfirm, const std::string& what) {
    auto pay = [=] {
        for (size_t i = 0; i < moneyType.size(); i++) {
            if (Utils::IsMoneyEnough(moneyType[i], money[i])) continue;
            ShowToastMoneyNotEnough(moneyType[i]);
            const bool isSold =
                moneyType[i] == magicShopMoney || moneyType[i] == static_cast<int>(MoneyType::NewYearMoney);
            if (isSold) OfferShop(moneyType[i]);
            return;
        }
        onConfirm();
    };
    Confirm(QuestionOf(moneyType, money, what), pay);
}

std::string UIUtils::Buying(const std::string& name) { return Utils::FormatTerm("购买{0}", name); }

int UIUtils::GetSkinPrice(const std::vector<MyRoleData>& roleDataArray, const SkinConfigRow& row,
                          int& nextPrice) {
    nextPrice = 0;
    const std::vector<int>& prices = row.UnlockMoneyNum;
    if (prices.empty()) return 0;
    std::string character;
    int number;
    Utils::GetBaseStrAndLevel(row.ID, character, number);
    const auto others = std::ranges::count_if(roleDataArray, [&](const MyRoleData& role) {
        return role.role != character && std::ranges::count(role.skinArray, number) > 0;
    });
    const size_t place = std::min<size_t>(others, prices.size() - 1);
    if (place + 1 < prices.size()) nextPrice = prices[place + 1];
    return prices[place];
}

}  // namespace vobrk
