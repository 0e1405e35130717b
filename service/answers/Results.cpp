// What players bring home from their runs. Everything may come more than once and is credited once.
#include <algorithm>

#include "engine/base/Log.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/MessageHandler.h"

namespace vobrk {

namespace {

constexpr int mostInOneRun = 100000;  // clients count their own rewards, so no more than this is believed

void Credit(Account& account, const C2S_Count& result) {
    if (!account.settled.insert(result.roomId).second) return;
    auto add = [&](int type, int amount) {
        if (amount < 0 || amount > mostInOneRun) {
            Log::Warning("{0} claims {1} of {2} in one run", account.uid, amount, type);
        }
        int& balance = account.balances[type];
        balance = std::min(balance + std::clamp(amount, 0, mostInOneRun), INT32_MAX - mostInOneRun);
    };
    const MoneyData& money = result.moneyData;
    const int currencies[] = {money.diamond, money.newYearMoney, money.star, money.dollMatchineCoin,
                              money.crystal};
    for (int type = 0; type < std::ssize(currencies); type++) add(type, currencies[type]);
    for (const MaterialData& material : result.materialData) {
        if (material.id >= std::ssize(currencies)) add(material.id, material.num);
    }
}

// The client goes on in the lobby only once it has its account anew: at once when it is there, else
// when it says that it is.
void GiveAccountBack(Service& service, Session& session) {
    if (session.playSceneState != 0) return;
    session.owesAccount = false;
    service.SendAccount(session, ApiMessage::Success);
}

void Settle(Service& service, Session& session, const C2S_ResendCount& request) {
    service.accounts.Change(session.uid, [&](Account& account) {
        for (const C2S_Count& result : request.countArray) Credit(account, result);
    });
    S2C_CountConfirm reply;
    reply.rtCode = ApiMessage::Success;
    reply.uid = session.uid;
    auto confirm = [](auto& names, auto& requests, auto key) {
        std::vector<BaseProtocol::String> all;
        for (auto& one : requests) all.push_back(one.*key);
        names = all;
    };
    confirm(reply.countRoomNameArray, request.countArray, &C2S_Count::roomId);
    confirm(reply.reviveId, request.reviveArray, &C2S_Revive::id);
    confirm(reply.useVitality, request.vitalityArray, &C2S_UseVitality::id);
    confirm(reply.enterAffixation, request.enterAffixationArray, &C2S_EnterAffixation::id);
    confirm(reply.useMaterial, request.materialArray, &C2S_UseMaterial::id);
    Tell(session, reply);
    session.owesAccount = true;
    GiveAccountBack(service, session);
}

void OnCount(Service& service, Session& session, const C2S_Count& result) {
    C2S_ResendCount request;
    request.countArray.push_back(result);
    Settle(service, session, request);
}

void OnPlaySceneState(Service& service, Session& session, const C2S_PlaySceneState& report) {
    session.playSceneState = report.type;
    if (session.owesAccount) GiveAccountBack(service, session);
}

const MessageHandler count(&OnCount), resendCount(&Settle), playSceneState(&OnPlaySceneState);

}  // namespace

}  // namespace vobrk
