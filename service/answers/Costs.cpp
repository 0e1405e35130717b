// What players pay for their runs: with vitality, and with the light factors that they chose.
#include "service/answers/Costs.h"

#include "engine/base/Log.h"
#include "game/protocol/ApiMessage.h"
#include "service/MessageHandler.h"
#include "service/answers/EnergyBoxes.h"

namespace vobrk {

namespace {

constexpr int mostPoints = 100, mostFactors = 100;  // no run costs more

void Take(Service& service, const std::string& uid, const C2S_UseVitality& use) {
    const bool isMeant = use.num >= 0 && use.num <= mostPoints &&
                         (use.codeType.IsNull() || use.codeType == VitalityCode(use.num, use.type));
    if (!isMeant) return Log::Warning("{0} spends vitality as no run does", uid);
    if (!service.accounts.Settle(uid, "vitality " + use.id)) return;
    service.vitality.Spend(uid, use.num, service.Now());
    EnergyBoxes::Fill(service, uid, use.num);
}

// Whether they are the player's to pay, and not paid yet.
bool Take(Service& service, const std::string& uid, const C2S_UseMaterial& use) {
    // Everybody in the room tells of its master's. They count when the master does.
    if (use.capUid != uid || !service.accounts.Settle(uid, "factors " + use.id)) return false;
    for (const MaterialData& material : use.materialData) {
        if (material.num > 0 && material.num <= mostFactors)
            service.accounts.Spend(uid, material.id, material.num);
    }
    return true;
}

void Confirm(const Session& session, BaseProtocol::Strings S2C_CountConfirm::*ids, const std::string& id) {
    S2C_CountConfirm reply;
    reply.rtCode = ApiMessage::Success;
    reply.uid = session.uid;
    reply.*ids = {id};
    Tell(session, reply);
}

void OnUseVitality(Service& service, Session& session, const C2S_UseVitality& use) {
    S2C_UseVitality reply;
    reply.rtCode = service.Step([&] { Take(service, session.uid, use); });
    reply.type = use.type;
    reply.costVitality = use.num;
    reply.vitalityData = service.vitality.Of(session.uid, service.Now());
    Tell(session, reply);
    if (reply.rtCode == ApiMessage::Success) Confirm(session, &S2C_CountConfirm::useVitality, use.id);
}

void OnUseMaterial(Service& service, Session& session, const C2S_UseMaterial& use) {
    S2C_UseMaterial reply;
    // The client takes off whatever the answer names.
    reply.rtCode = service.Step([&] {
        if (Take(service, session.uid, use)) reply.materialData = use.materialData;
    });
    reply.capUid = use.capUid;
    Tell(session, reply);
}

const MessageHandler useVitality(&OnUseVitality), useMaterial(&OnUseMaterial);

}  // namespace

void TakeCosts(Service& service, const std::string& uid, const C2S_ResendCount& costs) {
    constexpr size_t most = 100;
    constexpr int wrongRequest = 4001;
    if (costs.vitalityArray.size() + costs.materialArray.size() > most) throw Refused{wrongRequest};
    for (const C2S_UseVitality& use : costs.vitalityArray) Take(service, uid, use);
    for (const C2S_UseMaterial& use : costs.materialArray) Take(service, uid, use);
}

}  // namespace vobrk
