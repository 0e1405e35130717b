// Tasks about cards: found, activated, combined.
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/pack/BaseCard.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/GameType.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Properties.h"
#include "game/level/flow/ProcessManager.h"
#include "game/level/tasks/BaseDailyTask.h"

namespace vobrk {

namespace {

using Rule = BaseDailyTask::Rule;

bool Has(const EquipmentManager::CardList& cards, std::string_view id) {
    return std::ranges::any_of(cards, [id](auto& card) { return card->row->ID == id; });
}

void ActiveCard5DailyTask(BaseDailyTask& task) {
    task.Hear(CountedEvent::ActiveCard, [&task](PropertyHolder* who) { task.num -= task.IsHolder(who); });
    task.Hear(CountedEvent::GameFinish, [&task](bool) {
        if (task.num <= -5) task.num = 1;
    });
}

// Needs a combination of cards and this many kills. One number holds both: the first combination counts as
// much as 10,000 kills.
Rule ActiveComboAndKill(ProcessManager::CharacterType kind, int kills) {
    return [=](BaseDailyTask& task) {
        constexpr int combo = 10'000;
        task.Hear(CountedEvent::KillEnemy,
                  [=, &task](PropertyHolder* who, PropertyHolder* victim, const DamageParam*) {
                      task.num -= task.IsHolder(who) && victim->propertyConfigRow->CharacterType == kind;
                  });
        task.Hear(CountedEvent::ActiveCardCombo, [&task](PropertyHolder* who) {
            if (task.IsHolder(who) && task.num > -combo) task.num -= combo;
        });
        task.Hear(CountedEvent::GameFinish, [=, &task](bool) {
            if (task.num <= -combo - kills) task.num = 1;
        });
    };
}

void ActiveComboAndPassDailyTask(BaseDailyTask& task) {
    if (Run().gameType != GameType::LongMap) return;
    task.Hear(CountedEvent::ActiveCardCombo,
              [&task](PropertyHolder* who) { task.num -= task.IsHolder(who); });
    task.Hear(CountedEvent::GameFinish, [&task](bool) {
        if (task.num < 0) task.num = 1;
    });
}

bool ActivateManyCards(const BaseDailyTask& task, bool isWon) {
    constexpr int needed = 5;  // a player has energy for six
    const PropertyHolder* hero = task.Holder();
    if (!isWon || Run().gameType != GameType::LongMap || !hero || !hero->equipmentManager) return false;
    const auto deck = CustomLockvaneManager::instance()->GetNewCardPackage(hero->owner->id);
    return std::ranges::count_if(deck, [&](int position) {
               const auto* row = CardConfig::Instance->GetAt(position);
               return row && Has(hero->equipmentManager->cardPackageList, row->ID);
           }) >= needed;
}

bool ActivateSingDanceRapBallCombo(const BaseDailyTask& task, const PropertyHolder* who,
                                   const BaseCard* card) {
    if (!task.IsHolder(who) || Run().gameType != GameType::DreamDrama ||
        card->row->ID.find("FoolDayMapCard") == std::string::npos)
        return false;
    const auto& found = who->equipmentManager->pickUpCardList;
    return Has(found, "FoolDayMapCard") && Has(found, "FoolDayMapCard1") && Has(found, "FoolDayMapCard2") &&
           Has(found, "FoolDayMapCard3");
}

const DailyTaskUtil::Add cardDaily{
    {20002, CountsOwn(CountedEvent::PlayerPickUpCard)},
    {20010, CountsOwn(CountedEvent::ActiveCard)},
    {20012, CountsOwn(CountedEvent::ActiveCardCombo)},
    {30011, ActiveCard5DailyTask},
    {30012, ActiveComboAndKill(ProcessManager::Normal, 100)},
    {30013, ActiveComboAndKill(ProcessManager::Boss, 3)},
    {30014, ActiveComboAndPassDailyTask},
};

const AchievemenetTaskUtil::Add cardAchievements{
    {40000, CountsOwn(CountedEvent::PlayerPickUpCard)},
    {40008, [](BaseDailyTask&) {}},  // nothing counts for it yet
    {40010, Counts(CountedEvent::GameFinish, ActivateManyCards)},
    {40020, Counts(CountedEvent::PlayerPickUpCard, ActivateSingDanceRapBallCombo)},
};

}  // namespace

}  // namespace vobrk
