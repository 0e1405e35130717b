// What players bring home from their runs. Everything may come more than once and is credited once.
#include <algorithm>

#include "engine/base/Log.h"
#include "game/config/tables/RunRewards.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/Growth.h"
#include "service/MessageHandler.h"
#include "service/RunLimits.h"
#include "service/answers/Costs.h"
#include "service/answers/Friends.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

constexpr size_t longestName = 200;

// False when nobody can have played all that yet. Then it isn't confirmed either, and comes again.
bool Credit(Service& service, const std::string& uid, const C2S_Count& result, const RunLimits& limits) {
    Accounts& accounts = service.accounts;
    const std::string room = result.roomId, kind = result.passCountConfig;
    if (room.empty() || room.size() > longestName) {
        Log::Warning("{0} brings a result that no run has", uid);
        return true;
    }
    if (accounts.IsSettled(uid, room)) return true;
    std::map<int, int> rewards = limits.Rewards(result);
    C2S_Count run = result;
    RunLimits::Cut(run);
    if (!FitsIntoTime(service, uid, "runs", limits.Milliseconds(rewards, run), RunLimits::wonRun)) {
        Log::Warning("{0} earns faster than anybody plays", uid);
        return false;
    }
    accounts.Settle(uid, room);
    if (CountConfig::Instance->ContainsKey(kind)) accounts.AddResult(uid, kind);
    run.exp = std::exchange(rewards[RunLimits::experience], 0);
    run.certificateNum = std::exchange(rewards[RunLimits::certificates], 0);
    for (auto& [material, amount] : rewards) {
        if (amount > 0) accounts.Credit(uid, material, amount);
    }
    LearnFrom(service, uid, run);
    for (auto hear : RunHearer::All()) hear(service, uid, run);
    return true;
}

// The client goes on in the lobby only once it has its account anew: at once when it is there, else
// when it says that it is.
void GiveAccountBack(Service& service, Session& session) {
    if (std::exchange(session.owesAccount, false)) service.SendAccount(session, ApiMessage::Success);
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
        const RunLimits limits;
        std::erase_if(request.countArray,
                      [&](const C2S_Count& result) { return !Credit(service, session.uid, result, limits); });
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
