#include "service/AccountSnapshot.h"

namespace vobrk {

namespace {

constexpr int crystal = 4;  // the last currency; the numbers above are materials

// The client finds them by their place in this list.
constexpr const char* heroes[] = {"BloodMage", "Bowman",       "Scat",    "Old",
                                  "Bubble",    "CommanderLin", "Lillian", "Lilu"};

}  // namespace

S2C_Login Snapshot(const Account& account, const std::map<int, int>& balances, const VitalityData& vitality,
                   int64_t now) {
    S2C_Login login;
    login.uid = account.uid;
    login.nickname = account.nickname;
    login.loginType = account.loginType;
    login.deviceType = account.deviceType;
    login.appID = account.appid;
    login.createAccountTime = static_cast<int>(account.created);
    login.curLoginTime = now / 1000;
    login.sdkToken = account.uid;  // no channel is behind it; without one the client would not enter
    login.version = "1.0";
    login.realType = 2;
    // The tutorial and the prologue take the player elsewhere than the lobby.
    login.isFinishGuide = true;
    login.isProloguesuccess = true;
    login.lobbyUISettingType = 1;

    for (const char* hero : heroes) {
        auto& role = login.roleData.emplace_back();
        role.role = hero;
        role.roleLevel = hero == heroes[0] ? 0 : -1;
    }
    auto balance = [&](int type) {
        auto entry = balances.find(type);
        return entry == balances.end() ? 0 : entry->second;
    };
    login.moneyData.diamond = login.diamond = balance(0);
    login.moneyData.newYearMoney = login.newYearMoney = balance(1);
    login.moneyData.star = balance(2);
    login.moneyData.dollMatchineCoin = balance(3);
    login.moneyData.crystal = balance(crystal);
    for (auto& [id, count] : balances) {
        if (id <= crystal) continue;
        auto& material = login.materialData.emplace_back();
        material.id = id;
        material.num = count;
    }
    login.hunterLevel = 1;
    login.vitalityData = vitality;
    login.weaponSerialize = "1^";
    login.unlockItem = std::vector<int>();
    login.passSpecialGameTypeTime = {0, 0};
    login.inviteViewInfo.inviteCode = account.uid;
    login.inviteViewInfo.bindCode = account.bindCode;
    return login;
}

}  // namespace vobrk
