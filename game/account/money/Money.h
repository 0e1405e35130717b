#pragma once

namespace vobrk {

class Balance;

// What the account has of a currency or material, named by its MoneyType or the id of its row. Experience and
// hunt tokens aren't balances: asking for them throws.
namespace Utils {

int GetMoneyNum(int moneyType);
bool IsMoneyEnough(int moneyType, int num);
void CostMoneyNum(int moneyType, int num);  // whether or not there is enough
void ChangeMaterialNum(int type, int num);  // sets the number that the server says

// The currency of this number; none if it is a material. `operation` is named in the exception.
Balance* FindBalance(const char* operation, int moneyType);

}  // namespace Utils

}  // namespace vobrk
