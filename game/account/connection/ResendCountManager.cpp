#include "game/account/connection/ResendCountManager.h"

#include <algorithm>
#include <map>
#include <memory>
#include <stdexcept>
#include <vector>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/platform/SaveFiles.h"
#include "game/account/connection/LogManager.h"
#include "game/account/runs/SaveFault.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/ApiMessage.h"
#include "game/protocol/NetSystemManager.h"
#include "game/protocol/messages/SettlementMessages.h"

namespace vobrk {

namespace {

using Messages = std::vector<std::unique_ptr<BaseProtocol>>;

struct ResendState {
    std::map<std::string, Messages> resendDic;  // by account, the oldest first
    bool isWritten = true;
};
Kept<ResendState> resendState{Lifetime::Process};

// The file begins with the number of accounts. For each account follow its id, its number of messages, and
// every message as it is sent, with its length before it.
std::string Encoded() {
    StreamBuffer out;
    Protocol16::SerializeInteger(out, static_cast<int>(resendState->resendDic.size()));
    for (auto& [uid, messages] : resendState->resendDic) {
        Protocol16::SerializeString(out, uid);
        Protocol16::SerializeInteger(out, static_cast<int>(messages.size()));
        for (auto& message : messages)
            Protocol16::SerializeByteArray(out, NetSystemManager::GetProtocolBytes(*message));
    }
    auto bytes = out.ToArray();
    return {bytes.begin(), bytes.end()};
}

// Keeps whatever can be read, and throws if something can't.
void Decode(const std::string& bytes) {
    StreamBuffer in({bytes.begin(), bytes.end()});
    bool isWhole = true;
    for (int users = Protocol16::DeserializeInteger(in); users > 0 && !in.IsCut(); users--) {
        const std::string uid = Protocol16::DeserializeString(in);
        for (int count = Protocol16::DeserializeInteger(in); count > 0 && !in.IsCut(); count--) {
            const auto message = Protocol16::DeserializeByteArray(in);
            isWhole &= Contained(ResendCountManager::FileName, [&] {
                auto kept = NetSystemManager::GetProtocol(message);
                resendState->resendDic[uid].push_back(std::move(kept));
            });
        }
    }
    if (in.IsCut() || !isWhole) throw std::runtime_error("a part of it can't be read");
}

const Messages& KeptOf(const std::string& uid) {
    static const Messages nothing;
    auto kept = resendState->resendDic.find(uid);
    return kept == resendState->resendDic.end() ? nothing : kept->second;
}

bool Write() {
    return resendState->isWritten = Contained(ResendCountManager::FileName, [] {
               SaveFiles::Save(ResendCountManager::FileName, Encoded());
           });
}

void Load() {
    bool isRead = Contained(ResendCountManager::FileName, [] {
        if (auto bytes = SaveFiles::Load(ResendCountManager::FileName)) Decode(*bytes);
    });
    if (isRead) return;
    Contained("Count", [] { SaveFiles::SetAside(ResendCountManager::FileName); });
    if (!resendState->resendDic.empty()) Write();
}

void LogResend(const C2S_Count& count) {
    auto text = [](auto& list, size_t i) { return i < list.size() ? Text("{0}", list[i]) : std::string(); };
    auto me = std::ranges::find(count.roomUidArray.rbegin(), count.roomUidArray.rend(), count.uid);
    size_t p = me == count.roomUidArray.rend() ? 0 : count.roomUidArray.rend() - me - 1;
    std::string materials;
    for (const MaterialData& material : count.materialData)
        materials += Text("{0}{1},{2}", materials.empty() ? "" : ";", material.id, material.num);
    const MoneyData& money = count.moneyData;
    LogManager::LogEventToServer(
        40014, {count.roomId, Text("{0}", count.gameType), Text("{0}", count.factorNum),
                Text("{0}", count.characterName.size()), "RESEND" + count.passCountConfig,
                Text("{0}", count.gameTime), text(count.personalCountArray, 4), Text("{0}", money.crystal),
                Text("{0}", money.diamond), Text("{0}", money.star), Text("{0}", money.newYearMoney),
                materials, text(count.characterName, p), text(count.characterLevel, p),
                text(count.rewardMulArray, 0), "", count.configType, Text("{0}", count.numOfPeriods)});
}

bool IsConfirmed(const BaseProtocol& kept, const S2C_CountConfirm& reply) {
    auto names = [](const BaseProtocol::Strings& list, const std::string& id) {
        return std::ranges::find(list, id) != list.end();
    };
    if (auto* count = dynamic_cast<const C2S_Count*>(&kept))
        return names(reply.countRoomNameArray, count->roomId);
    if (auto* revive = dynamic_cast<const C2S_Revive*>(&kept)) return names(reply.reviveId, revive->id);
    if (auto* vitality = dynamic_cast<const C2S_UseVitality*>(&kept))
        return names(reply.useVitality, vitality->id);
    if (auto* entry = dynamic_cast<const C2S_EnterAffixation*>(&kept))
        return names(reply.enterAffixation, entry->id);
    return false;
}

void OnCountConfirmCallBack(const S2C_CountConfirm& reply) {
    if (reply.rtCode != ApiMessage::Success) return;
    auto kept = resendState->resendDic.find(reply.uid);
    if (kept == resendState->resendDic.end()) {
        // Costs are sent again in each scene, so they may be confirmed more than once.
        return Log::Info("OnCountConfirmCallBack 没有UserId：{0}", std::string(reply.uid));
    }
    std::erase_if(kept->second, [&](auto& message) { return IsConfirmed(*message, reply); });
    if (kept->second.empty()) resendState->resendDic.erase(kept);
    Write();
}

}  // namespace

void ResendCountManager::Init() {
    NetSystemManager::AddListener<S2C_CountConfirm>(Listener<S2C_CountConfirm>(&OnCountConfirmCallBack));
    Load();
}

bool ResendCountManager::Save(const std::string& uid, const BaseProtocol& protocol) {
    if (dynamic_cast<const C2S_UseMaterial*>(&protocol)) return true;
    auto copy = NetSystemManager::GetProtocol(NetSystemManager::GetProtocolBytes(protocol));
    resendState->resendDic[uid].push_back(std::move(copy));
    const bool isWritten = Write();
    if (!isWritten) SaveFault::WarnOnce();
    return isWritten;
}

bool ResendCountManager::IsWritten() {
    return resendState->isWritten || resendState->resendDic.empty() || Write();
}

bool ResendCountManager::IsKept(const std::string& uid, const std::string& vitalityId) {
    return std::ranges::any_of(KeptOf(uid), [&](auto& message) {
        auto* vitality = dynamic_cast<const C2S_UseVitality*>(message.get());
        return vitality && vitality->id == vitalityId;
    });
}

bool ResendCountManager::IsResultKept(const std::string& uid, const std::string& roomId) {
    return std::ranges::any_of(KeptOf(uid), [&](auto& message) {
        auto* count = dynamic_cast<const C2S_Count*>(message.get());
        return count && count->roomId == roomId;
    });
}

bool ResendCountManager::ResendCount(const std::string& uid) {
    auto kept = resendState->resendDic.find(uid);
    if (kept == resendState->resendDic.end()) return false;
    C2S_ResendCount resend;
    resend.uid = uid;
    for (auto& message : kept->second) {
        if (auto* count = dynamic_cast<const C2S_Count*>(message.get())) {
            LogResend(*count);
            resend.countArray.push_back(*count);
        } else if (auto* revive = dynamic_cast<const C2S_Revive*>(message.get())) {
            resend.reviveArray.push_back(*revive);
        } else if (auto* vitality = dynamic_cast<const C2S_UseVitality*>(message.get())) {
            resend.vitalityArray.push_back(*vitality);
        } else if (auto* entry = dynamic_cast<const C2S_EnterAffixation*>(message.get())) {
            resend.enterAffixationArray.push_back(*entry);
        }
    }
    // Encrypted like the first time, unless there is no way to.
    NetSystemManager::SendMessage(resend, QuillonNetwork::networkingPeer->IsEncryptionAvailable());
    return true;
}

}  // namespace vobrk
