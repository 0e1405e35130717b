#include "service/AccountSnapshot.h"

#include "game/config/MoneyType.h"
#include "game/protocol/messages/LoginMessages.h"
#include "service/Goods.h"
#include "service/Vitality.h"
#include "service/answers/EnergyBoxes.h"
#include "service/kit/Letters.h"
#include "service/kit/Registered.h"

namespace vobrk {

S2C_Login Snapshot(Service& service, const std::string& uid) {
    const Account account = service.accounts.Find(uid).value();
    S2C_Login login = service.profiles.Of(uid);
    login.uid = uid;
    login.nickname = account.nickname;
    login.loginType = account.loginType;
    login.deviceType = account.deviceType;
    login.appID = account.appid.empty() ? "Guest" : account.appid;  // a key of ChannelIDConfig
    login.createAccountTime = static_cast<int>(account.created);
    login.curLoginTime = service.Now() / 1000;
    login.sdkToken = uid;  // nobody checks it, but without one the client wouldn't enter
    login.version = "1.0";
    login.inviteViewInfo.inviteCode = uid;
    login.inviteViewInfo.bindCode = account.bindCode;
    login.vitalityData = Vitality::Of(service, uid);
    login.abyssBoxinfoData = EnergyBoxes::Of(service, uid);

    login.moneyData = Goods::MoneyOf(service, uid);
    login.diamond = login.moneyData.diamond;
    login.newYearMoney = login.moneyData.newYearMoney;
    for (auto& [id, count] : service.accounts.Balances(uid)) {
        if (id <= static_cast<int>(MoneyType::Crystal)) continue;
        auto& material = login.materialData.emplace_back();
        material.id = id;
        material.num = count;
    }
    std::vector<BaseProtocol::String> results;
    for (const std::string& kind : service.accounts.Results(uid)) results.push_back(kind);
    login.passedCountConfig = results;
    for (auto fill : LoginPart::All()) fill(service, uid, login);
    login.mail = Letters::Of(service, uid);  // last, since the other parts may have sent some
    return login;
}

}  // namespace vobrk
