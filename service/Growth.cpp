#include "service/Growth.h"

#include <algorithm>
#include <numeric>

#include "engine/base/EnumName.h"
#include "game/config/Astrolabe.h"
#include "game/config/Endings.h"
#include "game/config/GameType.h"
#include "game/config/GoodsType.h"
#include "game/config/RankConditions.h"
#include "game/config/TalentLevelData.h"
#include "game/config/UnlockItem.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Materials.h"
#include "game/protocol/messages/LoginMessages.h"
#include "game/protocol/messages/RoleMessages.h"
#include "game/protocol/messages/ShopMessages.h"
#include "service/Collections.h"
#include "service/Goods.h"
#include "service/kit/BegunRun.h"

namespace vobrk {

namespace {

bool IsMode(int gameType) {
    return gameType == 0 || !EnumName(static_cast<GameType::Mode>(gameType)).empty();
}

void NoteProgress(S2C_Login& profile, const C2S_Count& run) {
    auto& all = profile.processDataArray;
    std::erase_if(all, [](const ProcessData& one) {
        return one.totalGameType != RankProgress::runsPlayed && !IsMode(one.totalGameType);
    });
    if (IsMode(run.gameType)) {
        ProcessData& progress = FindOrAdd(all, &ProcessData::totalGameType, run.gameType);
        progress.level = std::max(progress.level, run.level);
    }
    FindOrAdd(all, &ProcessData::totalGameType, RankProgress::runsPlayed).level++;
}

// The hero who was played gains experience for talents, just as the run's results show it.
void LearnTalents(S2C_Login& profile, const std::string& hero, const C2S_Count& run) {
    auto role = std::ranges::find(profile.roleData, hero, &S2C_RoleData::role);
    if (role == profile.roleData.end()) return;
    TalentLevelData talents;
    talents.Set(role->talentLevel, role->talentExperience);
    talents.AddExperience(run.exp);
    role->talentLevel = talents.level;
    role->talentExperience = talents.experience;
}

bool HoldsForATime(Service& service, const std::string& uid, int material) {
    const S2C_Login profile = service.profiles.Of(uid);
    return std::ranges::any_of(profile.limitedInfoData, [&](const S2C_LimitedInfoData& one) {
        return one.type == material && one.limitedTime > service.Now() / 1000;
    });
}

void GiveCollections(Service& service, const std::string& uid) {
    EachCollection([&](GoodsType type, auto& table, auto key) {
        for (auto& row : table.rowList()) Goods::Give(service, uid, static_cast<int>(type), row.*key, 1);
    });
}

}  // namespace

void LearnFrom(Service& service, const std::string& uid, const C2S_Count& run) {
    const std::string hero = BegunRuns::HeroOf(service, uid, run, uid).name;
    service.profiles.Change(uid, [&](S2C_Login& profile) {
        NoteProgress(profile, run);
        if (run.gameResult == Endings::Passed) {
            profile.passGameTime++;
            if (run.gameType == GameType::LongMap) profile.passSpecialGameTypeTime[0]++;
            if (run.gameType == GameType::Tower) profile.passSpecialGameTypeTime[1]++;
        }
        profile.certificateNum += run.certificateNum;
        LearnTalents(profile, hero, run);
    });
}

void OpenEverything(Service& service, const std::string& uid) {
    constexpr int plenty = 1000;
    service.profiles.Change(uid, [](S2C_Login& profile) {
        for (S2C_RoleData& role : profile.roleData) role.roleLevel = std::max(role.roleLevel, 0);
        profile.unlockItem = std::vector<int>(static_cast<int>(UnlockItem::EnergyTreasureBox) + 1);
        std::iota(profile.unlockItem.begin(), profile.unlockItem.end(), 0);
        for (auto& rank : NewHunterConfig::Instance->rowList()) {
            profile.hunterLevel = std::max(profile.hunterLevel, rank.ID);
        }
        profile.astrolabeLevel = Astrolabe::plates;
    });
    for (auto& material : MaterialConfig::Instance->rowList()) {
        const int owned = service.accounts.Balance(uid, material.ID);
        if (material.Sort == 0 && owned < plenty) service.accounts.Credit(uid, material.ID, plenty - owned);
        if (material.Sort != 0 && !HoldsForATime(service, uid, material.ID))
            Goods::Give(service, uid, material.ID, "", 3);
    }
    GiveCollections(service, uid);
    service.profiles.Change(uid, [](S2C_Login& profile) {  // their stars open modes
        for (NewCardData& card : profile.newCardDataArray) {
            if (const auto* row = NewCardPackageConfig::Instance->TryGet(card.newCardPackageConfig))
                card.level = row->Level;
        }
    });
}

}  // namespace vobrk
