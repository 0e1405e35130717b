// What players bring home from their runs. Everything may come more than once and is credited once.
#include <algorithm>

#include "engine/base/Log.h"
#include "game/config/GameType.h"
#include "game/config/tables/RunRewards.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/Growth.h"
#include "service/MessageHandler.h"
#include "service/RunLimits.h"
#include "service/answers/Costs.h"
#include "service/answers/Friends.h"
#include "service/kit/Periods.h"
#include "service/kit/Registered.h"

namespace vobrk {

namespace {

// The service may have lost what it had seen. That doesn't happen often.
constexpr const char* unseen = "runs unseen";
constexpr int mostUnseen = 10;
constexpr int64_t hour = 3'600'000, timeSaved = 4 * hour, week = 7 * 24 * hour;

// By which the run is paid: among those that it can have ended in. What nobody has seen begin, or paid for,
// was an easy run.
const CountConfigRow* RowOf(const C2S_Count& run, const std::optional<BegunRun>& begun) {
    const std::string told = run.passCountConfig, ending = told.substr(told.rfind('-') + 1);
    if (begun) {
        const std::string& rewards = begun->rewards;
        return CountConfig::Instance->TryGet(rewards.ends_with('-') ? rewards + ending : rewards);
    }
    const auto* easy = CountConfig::Instance->TryGet("LongMap-" + ending);
    return easy ? easy : CountConfig::Instance->TryGet("LongMap-sss");
}

// False when nobody can have played all that yet. Then it isn't confirmed either, and comes again.
bool Credit(Service& service, const std::string& uid, const C2S_Count& result, const RunLimits& limits) {
    Accounts& accounts = service.accounts;
    const std::string room = result.roomId;
    if (room.empty() || room.size() > BegunRuns::longestName) {
        Log::Warning("{0} brings a result that no run has", uid);
        return true;
    }
    if (accounts.IsSettled(uid, room)) return true;
    auto begun = BegunRuns::Find(service, uid, room);
    if (begun && !PayFor(service, uid, *begun, result)) {
        Log::Warning("{0} has played what it can't pay", uid);
        BegunRuns::Forget(service, uid, room);
        begun.reset();
    }
    const CountConfigRow* row = RowOf(result, begun);
    const bool isFirst = row && std::ranges::count(accounts.Results(uid), row->ID) == 0;
    std::map<int, int> rewards = limits.Rewards(result, row, isFirst);
    C2S_Count run = result;
    run.gameType = begun ? begun->gameType : int{GameType::LongMap};
    RunLimits::Cut(run);
    const int64_t since = begun ? begun->time - timeSaved : service.Now() - week;
    const bool isRare = begun || Periods::Number(service, uid, unseen, Periods::Weekly) < mostUnseen;
    if (!isRare || !FitsIntoTime(service, uid, "runs", limits.Milliseconds(rewards, run), since)) {
        Log::Warning("{0} earns faster than anybody plays", uid);
        return false;
    }
    if (!begun) Periods::Add(service, uid, unseen, Periods::Weekly);
    accounts.Settle(uid, room);
    if (row) accounts.AddResult(uid, row->ID);
    run.exp = std::exchange(rewards[RunLimits::experience], 0);
    run.certificateNum = std::exchange(rewards[RunLimits::certificates], 0);
    for (auto& [material, amount] : rewards) {
        if (amount > 0) accounts.Credit(uid, material, amount);
    }
    LearnFrom(service, uid, run);
    for (auto hear : RunHearer::All()) hear(service, uid, run);
    BegunRuns::Forget(service, uid, room);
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
