#include "game/account/money/Money.h"

#include <stdexcept>

#include "game/account/UserDataManager.h"
#include "game/config/tables/Materials.h"

namespace vobrk {

namespace {

const MaterialConfigRow* FindMaterial(int type) {
    const MaterialConfigRow* row = MaterialConfig::Instance->TryGet(type);
    if (!row) Log::Error("没有{0}货币类型判断", type);
    return row;
}

void SetMaterial(int type, int num) {
    UserDataManager::Instance()->materialDic[type] = num;
    Balance::TellChange(type);
}

}  // namespace

namespace Utils {

Balance* FindBalance(const char* operation, int moneyType) {
    if (moneyType == 5) throw std::invalid_argument(Text("{0} Type 为 5，经验", operation));
    if (moneyType == 6) throw std::invalid_argument(Text("{0} Type 为 6，猎魔信物", operation));
    UserDataManager& user = *UserDataManager::Instance();
    Balance* const balances[] = {&user.diamond, &user.newYearMoney, &user.starNum, &user.dollMachineCoinNum,
                                 &user.crystal};
    return moneyType >= 0 && moneyType < std::ssize(balances) ? balances[moneyType] : nullptr;
}

int GetMoneyNum(int moneyType) {
    if (const Balance* balance = FindBalance("GetMoneyNum", moneyType)) return *balance;
    const auto& materials = UserDataManager::Instance()->materialDic;
    auto material = materials.find(moneyType);
    return material == materials.end() ? 0 : material->second;
}

bool IsMoneyEnough(int moneyType, int num) {
    if (const Balance* balance = FindBalance("IsMoneyEnough", moneyType)) return *balance >= num;
    return FindMaterial(moneyType) && GetMoneyNum(moneyType) >= num;
}

void CostMoneyNum(int moneyType, int num) {
    if (Balance* balance = FindBalance("CostMoneyNum", moneyType)) {
        *balance = *balance - num;
    } else if (FindMaterial(moneyType)) {
        SetMaterial(moneyType, GetMoneyNum(moneyType) - num);
    }
}

void ChangeMaterialNum(int type, int num) {
    if (type >= 0 && type <= static_cast<int>(MoneyType::Crystal)) {
        *FindBalance("ChangeMaterialNum", type) = num;
    } else if (const MaterialConfigRow* row = FindMaterial(type); row && row->Sort == 0) {
        SetMaterial(type, num);
    }
}

}  // namespace Utils

}  // namespace vobrk
