// What players bring home from their runs. Everything may come more than once and is credited once.
#include <algorithm>

#include "engine/base/Log.h"
#include "game/config/tables/RunRewards.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/Growth.h"
#include "service/MessageHandler.h"
#include "service/answers/Costs.h"
#include "service/answers/Friends.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

// Clients count their own rewards, so no more than this is believed.
constexpr int mostInOneRun = 100000, mostMaterials = 500;
constexpr size_t longestName = 200;

void Credit(Service& service, const std::string& uid, const C2S_Count& result, S2C_OpenBox& news) {
    Accounts& accounts = service.accounts;
    const std::string room = result.roomId, kind = result.passCountConfig;
    if (room.empty() || room.size() > longestName || kind.size() > longestName ||
        std::ssize(result.materialData) > mostMaterials) {
        return Log::Warning("{0} brings a result that no run has", uid);
    }
    if (!accounts.Settle(uid, room)) return;
    if (CountConfig::Instance->ContainsKey(kind)) accounts.AddResult(uid, kind);
    bool isBelieved = true;
    auto add = [&](int type, int amount) {
        isBelieved = isBelieved && amount >= 0 && amount <= mostInOneRun;
        if (amount > 0) accounts.Credit(uid, type, std::min(amount, mostInOneRun));
    };
    const MoneyData& money = result.moneyData;
    const int currencies[] = {money.diamond, money.newYearMoney, money.star, money.dollMatchineCoin,
                              money.crystal};
    for (int type = 0; type < std::ssize(currencies); type++) add(type, currencies[type]);
    for (const MaterialData& material : result.materialData) {
        if (material.id > 0) add(material.id, material.num);  // diamonds are in the money already
    }
    LearnFrom(service, uid, result, news);
    for (auto hear : RunHearer::All()) hear(service, uid, result);
    if (!isBelieved) Log::Warning("{0} claims more than a run can give", uid);
}

// The client goes on in the lobby only once it has its account anew: at once when it is there, else
// when it says that it is. What its ranks have brought comes with it, also when the link broke meanwhile.
void GiveAccountBack(Service& service, Session& session) {
    S2C_OpenBox news = service.tidings.TakeNews(session.uid);
    news.rtCode = ApiMessage::Success;
    if (!news.typeArray.empty()) Tell(session, news);
    if (std::exchange(session.owesAccount, false) || !news.typeArray.empty())
        service.SendAccount(session, ApiMessage::Success);
}

void Confirm(S2C_CountConfirm& reply, const C2S_ResendCount& request) {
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
}

// What isn't confirmed comes again.
void CutLong(C2S_ResendCount& request) {
    auto cut = [](auto&... lists) { (lists.resize(std::min<size_t>(lists.size(), 100)), ...); };
    cut(request.countArray, request.reviveArray, request.vitalityArray, request.enterAffixationArray,
        request.materialArray);
}

void Settle(Service& service, Session& session, const C2S_ResendCount& all) {
    C2S_ResendCount request = all;
    CutLong(request);
    S2C_CountConfirm reply;
    reply.rtCode = service.Step([&] {
        S2C_OpenBox news;
        for (const C2S_Count& result : request.countArray) Credit(service, session.uid, result, news);
        service.tidings.AddNews(session.uid, news);
        TakeCosts(service, session.uid, request);
    });
    reply.uid = session.uid;
    // Not stored: the client keeps it all for later, and goes on playing.
    if (reply.rtCode == ApiMessage::Success) Confirm(reply, request);
    Tell(session, reply);
    session.owesAccount = true;
    if (Service::IsInTown(session)) GiveAccountBack(service, session);
}

void OnCount(Service& service, Session& session, const C2S_Count& result) {
    C2S_ResendCount request;
    request.countArray.push_back(result);
    Settle(service, session, request);
}

void OnPlaySceneState(Service& service, Session& session, const C2S_PlaySceneState& report) {
    session.playSceneState = report.type;
    if (report.type != 0) return;
    GiveAccountBack(service, session);
    AskAboutFriends(service, session);
}

const MessageHandler count(&OnCount), resendCount(&Settle), playSceneState(&OnPlaySceneState);

}  // namespace

}  // namespace vobrk
