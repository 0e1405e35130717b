#include "game/account/answers/Answers.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Modes.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/RunMessages.h"
#include "game/protocol/messages/VitalityMessages.h"

namespace vobrk::Answers {

namespace {

void PayMaterials(const std::vector<MaterialData>& materials) {
    std::string ids, nums;
    for (const MaterialData& material : materials) {
        Utils::CostMoneyNum(material.id, material.num);
        ids += Text("{0}{1}", ids.empty() ? "" : ";", material.id);
        nums += Text("{0}{1}", nums.empty() ? "" : ";", material.num);
    }
    if (!materials.empty()) LogManager::LogEventToServer(30009, {"0", ids, nums});
}

void PayEntry(const UserDataManager& user, const std::string& mode) {
    const auto* row = AffixationConfig::Instance->TryGet(mode);
    if (!row) return;
    auto pay = [&](bool isFree) {
        isFree ? Pay(row->FreeType, row->FreeNum) : Pay(row->PayType, row->PayNum);
    };
    if (mode == "SkyBattle") pay(user.GotoSkyBattleNum() > 0);
    if (mode == "DreamDrama") pay(user.GotoDreamDramaNum() > 0);
    if (mode == "ActivitySpecial") pay(user.GotoActivitySpecialNum() > 0);
    if (mode == "EchoDream") pay(false);
}

void HearRunCosts() {
    OnSuccess<S2C_UseMaterial>([](auto&, auto& reply) { PayMaterials(reply.materialData); });
    OnSuccess<S2C_RefreshVitality>(
        [](auto& user, auto& reply) { user.strengthDataManager.SetInfo(reply.vitalityData); });
    OnSuccess<S2C_UseVitality>([](auto& user, auto& reply) {
        user.strengthDataManager.SetInfo(reply.vitalityData);
        Raise(EventName::UserDataEvent::OnVitalityRefresh);
    });
    OnAny<S2C_EnterAffixation>([](auto& user, auto& reply) {
        if (reply.rtCode != ApiMessage::Success) return Log::Error("扣除失败");
        PayEntry(user, reply.affixationId);
    });
}

const Hearer registered(&HearRunCosts);

}  // namespace

}  // namespace vobrk::Answers
