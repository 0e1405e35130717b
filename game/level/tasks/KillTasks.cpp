// Tasks about kills: by whom, of whom, with what.
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/GameType.h"
#include "game/config/tables/Properties.h"
#include "game/core/Collections.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/tasks/BaseDailyTask.h"

namespace vobrk {

namespace {

using Rule = BaseDailyTask::Rule;
using enum ProcessManager::CharacterType;

struct Kill {
    bool isOwn;  // by the task's player, or by their pet or summon
    const PropertyHolder& killer;
    const PropertyConfigRow& victim;
    const DamageParam* hit;

    bool With(int damageType) const { return hit && Utils::ArrayContain(hit->damageType, damageType); }
    bool IsMarked(int mark) const { return Utils::ArrayContain(victim.CharacterBuffType, mark); }
};

template <class F>
Rule Kills(F isCounted) {
    return Counts(CountedEvent::KillEnemy,
                  [isCounted](const BaseDailyTask& task, const PropertyHolder* killer,
                              const PropertyHolder* victim, const DamageParam* hit) {
                      const PropertyConfigRow* row = victim->propertyConfigRow;
                      return row && isCounted(Kill{task.IsHolder(killer), *killer, *row, hit});
                  });
}

Rule OwnKills(ProcessManager::CharacterType kind) {
    return Kills([=](const Kill& kill) { return kill.isOwn && kill.victim.CharacterType == kind; });
}
Rule KillsWith(int damageType) {
    return Kills([=](const Kill& kill) { return kill.isOwn && kill.With(damageType); });
}

// A dead boss counts for every player.
const Rule KillBoss = Kills([](const Kill& kill) { return kill.victim.CharacterType == Boss; });
Rule BossesWith(int damageType) {
    return Kills(
        [=](const Kill& kill) { return kill.victim.CharacterType == Boss && kill.With(damageType); });
}
// Counts each of these bosses, in the nightmare.
Rule KillDifficultBoss(std::string_view names) {
    return Kills([=](const Kill& kill) {
        return kill.victim.CharacterType == Boss && names.find(kill.victim.ID) != std::string_view::npos &&
               Run().gameType == GameType::LongMap && Run().difficulty == 1;
    });
}
Rule DefeatAbyssBoss(int mark, int difficulty) {
    return Kills([=](const Kill& kill) {
        return Run().gameType == GameType::LongMap && Run().difficulty == difficulty &&
               kill.victim.CharacterType == Boss && kill.IsMarked(mark);
    });
}

bool SeasonMapKillPillar(const BaseDailyTask&, const PropertyHolder* dead) {
    constexpr int pillar = 1090;
    return Run().gameType == GameType::SeasonAdventure && dead->propertyConfigRow &&
           Utils::ArrayContain(dead->propertyConfigRow->CharacterBuffType, pillar);
}

const DailyTaskUtil::Add killDaily{
    {20004, OwnKills(Normal)},
    {20005, OwnKills(Elite)},
    {30000, Kills([](const Kill& kill) {
         return kill.isOwn && kill.victim.ID.find("Sherlock") != std::string::npos;
     })},
    {30003, Kills([](const Kill& kill) {
         return Run().gameType == GameType::LongMap && kill.victim.CharacterType == Boss;
     })},
    {100104, Counts(CountedEvent::MonsterCharacterDead, SeasonMapKillPillar)},
    {100105, Kills([](const Kill& kill) {
         constexpr int hellfire = 1091;
         return kill.isOwn && Run().gameType == GameType::SeasonAdventure && kill.IsMarked(hellfire);
     })},
};

const AchievemenetTaskUtil::Add killAchievements{
    {10000, OwnKills(Elite)},
    {10001, OwnKills(Elite)},
    {10002, OwnKills(Elite)},
    {10003, KillBoss},
    {10004, KillBoss},
    {10005, KillBoss},
    {10014, KillDifficultBoss("DifficultMiniBoss_Leonard|Difficult_BossSamael|Boss_Vilsnow")},
    {10015, KillDifficultBoss("DifficultMiniBoss_ForestPriest|Difficult_BossForestElder|Boss_Gaista")},
    {10016,
     KillDifficultBoss("DifficultMiniBoss_TombKeeper|Difficult_BossPumpkin|Difficult_BossWolft|Boss_Erlan")},
    {10017, KillDifficultBoss(
                "DifficultMiniBoss_SharkLaiLai|Difficult_BossGeneralCrab|Difficult_BossOctopus|Boss_Yam")},
    {10027, KillDifficultBoss("Boss_Hussar|Boss_Luhn")},
    {10048, KillDifficultBoss("Boss_Favlin|Boss_Fenrir")},
    {10033, DefeatAbyssBoss(1100, 2)},
    {10034, DefeatAbyssBoss(1100, 2)},
    {10035, DefeatAbyssBoss(1100, 2)},
    {10055, DefeatAbyssBoss(1300, 3)},
    {10056, DefeatAbyssBoss(1300, 3)},
    {10057, DefeatAbyssBoss(1300, 3)},
    {40014, Kills([](const Kill& kill) {
         const CharacterHealth* health = kill.killer.health;
         return kill.victim.CharacterType == Boss && health && health->curHP() == 1 &&
                health->curShield() == 0;
     })},
    // With each kind of weapon.
    {20000, KillsWith(107)},  // swords
    {20001, KillsWith(105)},  // axes
    {20002, KillsWith(109)},  // spears
    {20003, KillsWith(100)},  // bows
    {20004, KillsWith(106)},  // hammers
    {20005, KillsWith(101)},  // pistols
    {20006, KillsWith(103)},  // shotguns
    {20007, KillsWith(102)},  // rifles
    {20008, KillsWith(104)},  // sniper rifles
    {20009, KillsWith(112)},  // lasers
    {20010, KillsWith(111)},  // rockets
    {20011, KillsWith(110)},  // staffs
    {20012, KillsWith(122)},  // gloves
    // With each school of cards.
    {50044, BossesWith(150)},  // flame
    {50045, BossesWith(151)},  // frost
    {50046, BossesWith(152)},  // venom
    {50047, BossesWith(155)},  // fight
    {50048, BossesWith(154)},  // darkness
    {50049, BossesWith(153)},  // aegis
    {50050, BossesWith(157)},  // blows
    {50051, BossesWith(158)},  // holy
    {50052, BossesWith(159)},  // fairies
    {50053, BossesWith(160)},  // sins
    {50054, BossesWith(161)},  // golems
    {50055, BossesWith(162)},  // ink
};

}  // namespace

}  // namespace vobrk
