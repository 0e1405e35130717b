#pragma once

namespace vobrk {

class Balance;

// What the account has of a currency or material, named by its MoneyType or the id of its row. Experience and
// hunt tokens are no balances: asking for them throws.
namespace Utils {

int GetMoneyNum(int moneyType);
bool IsMoneyEnough(int moneyType, int num);
void CostMoneyNum(int moneyType, int num);  // whether or not there is enough
void ChangeMaterialNum(int type, int num);  // to this many, as the server says

// The currency of this number; none: it is a material. `operation` stands in what it throws.
Balance* FindBalance(const char* operation, int moneyType);

}  // namespace Utils

}  // namespace vobrk
