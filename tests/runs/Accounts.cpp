#include "tests/runs/Accounts.h"

#include "game/config/tables/Pets.h"
#include "game/config/tables/Relics.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/loadouts/HeroAttributes.h"
#include "game/run/loadouts/TalentUtil.h"

namespace vobrk {

namespace {

struct Growth {
    int stars, talents;
};

constexpr Growth most{5, 100};

Growth GrowthFor(const std::string& way) {
    if (way.starts_with("LongMapDifficultyN4")) return {3, 16};  // after two weeks
    if (way.starts_with("LongMapDifficultyN3")) return {2, 10};  // after a week
    if (way.starts_with("LongMapFirst")) return {2, 10};
    return {1, 4};  // on the second day
}

// As most players would: first what keeps them alive.
void Spend(S2C_RoleData& role) {
    constexpr int order[] = {0, 1, 2, 3, 0};
    for (int i = 0; i < role.roleLevel; i++)
        role.strengthenId.push_back(HeroAttributes::PointOf(role.role, order[i]));
    MyRoleData hero(role);
    TalentUtil::MakePages(hero);
    if (hero.myTalentPageDataList.empty()) return;
    std::string reason;
    auto learn = [&](int id) {
        const TalentConfig::Row& talent = *TalentConfig::Instance->Get(id);
        const bool can = hero.GetTalentPageCanLevelUpNum(0) > 0 &&
                         TalentUtil::CanLevelUpTalent(talent, hero, 0, reason) == TalentUtil::LevelUp::Can;
        if (can) TalentUtil::AddTalent(hero, 0, talent);
        return can;
    };
    std::vector<int> talents = hero.myTalentPageDataList[0]->row->TalentID;
    std::ranges::sort(talents);
    while (std::ranges::count_if(talents, learn) > 0) {
    }
    role = hero.ToRoleData();
}

void OwnAllRelics(S2C_Login& account) {
    for (const RelicsConfigRow& row : RelicsConfig::Instance->rowList()) {
        S2C_RelicsData& relic = account.relicData.emplace_back();
        relic.relicsID = row.RelicsID;
        relic.star = 6;
        relic.level = 12;
        for (int condition : row.EffectLevelCondition) {
            account.relicCondition.conditionID.push_back(condition);
            account.relicCondition.num.push_back(1000);
        }
    }
}

void OwnBestPet(S2C_Login& account) {
    if (PetConfig::Instance->rowList().empty()) return;
    S2C_PetData& pet = account.petdata.emplace_back();
    pet.petid = PetConfig::Instance->rowList()[0].ID;
    pet.petlevel = 50;
    pet.petstarlevel = 5;
    pet.iswear = true;
}

}  // namespace

S2C_Login AccountOf(const std::string& kind, const std::string& hero, const std::string& way) {
    const Growth growth = kind == "full" ? most : kind == "grown" ? GrowthFor(way) : Growth{};
    S2C_Login account;
    account.weaponSerialize = "1^";
    S2C_RoleData& role = account.roleData.emplace_back();
    role.role = hero;
    role.roleLevel = growth.stars;
    role.talentLevel = growth.talents;
    Spend(role);
    if (kind == "full") {
        OwnAllRelics(account);
        OwnBestPet(account);
    }
    return account;
}

}  // namespace vobrk
