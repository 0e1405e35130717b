#pragma once
#include <functional>
#include <string>
#include <vector>

namespace vobrk {

class MyRoleData;
class Widget;
struct SkinConfigRow;

// Prices on screen, and the questions before something is paid. Money is named as in Money.h; -1 can't be had
// in the town.
namespace UIUtils {

// `spriteType`: 0 small, 1 big, 2 as in shops.
void SetMoneySpriteNew(Widget& moneyImage, int moneyType, int spriteType = 0);
void SetMoneyTextNameAndColorNew(Widget& text, int moneyType);

// "30/50": what the account has, red when it is too little, and the cost; or the cost alone.
void SetMoneyCostTextNew(Widget& text, int moneyType, int costNum, bool needSetMoneyColor = false);
void SetMoneyCostTextNew1(Widget& text, int moneyType, int costNum, bool needSetMoneyColor = false);

void ShowToastMoneyNotEnough(int moneyType);
bool ShowToastIfEnoughToBuy(int moneyType, int money);  // says so when there isn't

// Makes a price readable on any button.
void OutlinePrice(Widget& price);

// Asks whether to pay for `what`: Buying("花瓣"), or anything else that happens, such as "重置这一页天赋". If
// the player agrees, it checks again that there is enough, and calls `onConfirm`, which has to pay.
void ShowToastToBuy(int moneyType, int money, std::function<void()> onConfirm, const std::string& what);
void ShowMoreToastToBuy(const std::vector<int>& moneyType, const std::vector<int>& money,
                        std::function<void()> onConfirm, const std::string& what);
std::string Buying(const std::string& name);

// A skin's price depends on how many other heroes have a skin of the same number. `nextPrice` is the price
// after one more of them, or 0 if there is none.
int GetSkinPrice(const std::vector<MyRoleData>& roleDataArray, const SkinConfigRow& row, int& nextPrice);

// Whether a gift can still be bought; without a limit `totalnum` is -1.
inline bool SetGiftBtnGrey(int totalnum, int lavenum) {
    return lavenum > 0 || (lavenum != 0 && totalnum == -1);
}

}  // namespace UIUtils

}  // namespace vobrk
