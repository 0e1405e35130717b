// Promotions on the hunter's road.
#include <algorithm>

#include "game/config/Astrolabe.h"
#include "game/config/MoneyType.h"
#include "game/config/RankConditions.h"
#include "game/config/UnlockItem.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/SettlementMessages.h"
#include "service/kit/Answer.h"
#include "service/kit/Packs.h"

namespace vobrk {

namespace {

RankProgress ProgressOf(const S2C_Login& profile) {
    RankProgress progress{.bounties = profile.totalDailyTaskFinishNum,
                          .draws = profile.totalRandomCardNum,
                          .astrolabe = profile.astrolabeLevel,
                          .hasEditedDeck = profile.isEditorCardPackage};
    for (const S2C_RoleData& role : profile.roleData)
        progress.heroes.push_back(
            {role.roleLevel, role.talentLevel, static_cast<int>(role.skinArray.size())});
    for (const ProcessData& record : profile.processDataArray)
        progress.levels[record.totalGameType] = record.level;
    return progress;
}

// A start for players for whom the astrolabe opens: a slot, two factors, and the fragments for the next slot.
S2C_OpenBox OpenAstrolabe(Service& service, const std::string& uid) {
    constexpr int dew = 1001, feather = 1002;
    if (service.profiles.Of(uid).astrolabeLevel > 0) return {};
    service.profiles.Change(uid, [](S2C_Login& profile) { profile.astrolabeLevel = 1; });
    return Goods::Give(service, uid, {{dew, "", 1}, {feather, "", 1}, {Astrolabe::fragments, "", 100}});
}

void OnLevelUpHunter(Service& service, Session& session, const C2S_LevelUpHunter&) {
    constexpr int diamonds = static_cast<int>(MoneyType::Diamond);
    S2C_LevelUpHunter reply;
    const bool isDone = Answer(service, session, reply, [&] {
        const S2C_Login profile = service.profiles.Of(session.uid);
        const auto* next = NewHunterConfig::Instance->TryGet(profile.hunterLevel + 1);
        if (!next || !IsReached(*next, ProgressOf(profile))) throw Refused{ApiMessage::ServerFault};
        reply.curHunterLevel = next->ID;
        service.profiles.Change(session.uid, [&](S2C_Login& own) { own.hunterLevel = next->ID; });
        reply.openBoxData = Packs::GiveOrWorth(service, session.uid, Goods::DrawBox(next->NewTreasureConfig));
        if (std::ranges::count(next->UnlockItemConfig, static_cast<int>(UnlockItem::FactorNpc)) > 0)
            Goods::Add(reply.openBoxData, OpenAstrolabe(service, session.uid));
    });
    // The client adds the contents of the box by itself when it shows them, and so it ignores the next
    // balances that come.
    if (isDone) Goods::TellBalances(service, session, std::vector{diamonds});
}

const MessageHandler levelUpHunter(&OnLevelUpHunter);

}  // namespace

}  // namespace vobrk
