// Tasks about how a player fared: hurt, saved, the last alive, strong, fast.
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Properties.h"
#include "game/core/Conversions.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/tasks/BaseDailyTask.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {

using Rule = BaseDailyTask::Rule;

void CountHurt(BaseDailyTask& task) {
    task.Hear(CountedEvent::PlayerBeHurt, [&task](PropertyHolder* who, int damage) {
        if (task.IsHolder(who)) task.num -= damage;
    });
}

Rule Dodge(int difficulty, int mostDamage) {
    return [=](BaseDailyTask& task) {
        if (Run().gameType != GameType::LongMap || Run().difficulty != difficulty) return;
        CountHurt(task);
        task.Hear(CountedEvent::GameFinish, [=, &task](bool isWon) {
            if (isWon && task.num >= -mostDamage) task.num = 1;
        });
    };
}
// For a player who took a lot of damage in a run that four players won.
void MultiPersonDodgeAchievementTask(BaseDailyTask& task) {
    constexpr int needed = 100;  // one of twenty takes so much
    if (LockvaneManager::Players().size() != 4) return;
    CountHurt(task);
    task.Hear(CountedEvent::GameFinish, [&task](bool isWon) {
        if (isWon && task.num <= -needed) task.num = 1;
    });
}

void Save3TimesInOneBigMapAchievementTask(BaseDailyTask& task) {
    if (Run().gameType != GameType::LongMap) return;
    task.Hear(CountedEvent::SavePlayer, [&task](PropertyHolder* who) { task.num -= task.IsHolder(who); });
    task.Hear(CountedEvent::GameFinish, [&task](bool isWon) {
        if (isWon && task.num <= -3) task.num = 1;
    });
}

// For a player who won after the three others had died.
void PassAdvAndThreeTeammateDeadAchievementTask(BaseDailyTask& task) {
    if (Run().gameType != GameType::LongMap || LockvaneManager::Players().size() != 4) return;
    task.Hear(CountedEvent::PlayerCharacterDead, [&task](PropertyHolder* dead) {
        const PropertyHolder* hero = task.Holder();
        if (hero && hero != dead && !hero->isDead() && ProcessManager::Instance()->livePlayer.size() == 1)
            task.num = -1;
    });
    task.Hear(CountedEvent::GameFinish, [&task](bool isWon) {
        if (isWon && task.num == -1) task.num = 1;
    });
}

// --- Strength, at the end of each level and of the run. One careful player of twenty is this strong

template <class F>
Rule AtEachEnd(const TypedEvent<>& level, F isMet) {
    return [=](BaseDailyTask& task) {
        auto count = [=, &task] {
            const PropertyHolder* hero = task.Holder();
            task.num += hero && isMet(*hero);
        };
        task.Hear(level, count);
        task.Hear(CountedEvent::GameFinish, [count](bool) { count(); });
    };
}
bool MapHP(const PropertyHolder& hero) {
    constexpr int needed = 25;
    return hero.health && hero.health->maxHP + hero.health->maxShield >= needed;
}
bool MapMaxSpeed(const PropertyHolder& hero) {
    return hero.GetSpeed() * 2 >= Utils::ToMilliFP(hero.propertyConfigRow->BaseMoveSpeed) * 3;
}

bool PassDamageTo100(const BaseDailyTask& task, bool isWon) {
    PropertyHolder* hero = task.Holder();
    if (!isWon || Run().gameType != GameType::LongMap || !hero || !hero->equipmentManager ||
        !hero->equipmentManager->GetCurWeaponSkillRow())
        return false;
    return std::ranges::max(hero->GetDamageValue()) >= 100;
}

Rule PassDeepDarkTime(int minutes) {
    return [=](BaseDailyTask& task) {
        auto isFinished = std::make_shared<bool>();
        task.Hear(CountedEvent::GameFinish, [=](bool isWon) { *isFinished = isWon; });
        task.Hear(CountedEvent::PlaerGameTime, [=, &task](int milliseconds) {
            task.num +=
                *isFinished && Run().gameType == GameType::DeepDark && milliseconds / 60'000 < minutes;
        });
    };
}

const DailyTaskUtil::Add survivalDaily{
    {30002, CountsOwn(CountedEvent::SavePlayer)},
};

const AchievemenetTaskUtil::Add survivalAchievements{
    {10042, Dodge(0, 20)},
    {10043, Dodge(1, 30)},
    {10044, Dodge(2, 50)},
    {30000, PassAdvAndThreeTeammateDeadAchievementTask},
    {30001, Save3TimesInOneBigMapAchievementTask},
    {30004, MultiPersonDodgeAchievementTask},
    {40012, Counts(CountedEvent::GameFinish, PassDamageTo100)},
    {40018, AtEachEnd(CountedEvent::MapHPAndShield, MapHP)},
    {40019, AtEachEnd(CountedEvent::MapMaxSpeed, MapMaxSpeed)},
    {60006, PassDeepDarkTime(35)},
    {60007, PassDeepDarkTime(12)},
    {60008, PassDeepDarkTime(6)},
};

}  // namespace

}  // namespace vobrk
