// What cards and potions change in a fight: the same fights are played without a card and with it, and what
// differs is printed.
//     cards [--hero NAME] [--seconds N] [CARD...]     several at once: CARD+CARD+POTION
// Fails if one of them changes nothing.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/BaseWeapon.h"
#include "game/battle/pack/BottleManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/battle/skills/BaseSkillController.h"
#include "game/battle/skills/SkillContainer.h"
#include "game/battle/skills/SkillHolder.h"
#include "game/config/tables/BuffSkills.h"
#include "game/config/tables/Cards.h"
#include "game/config/tables/Weapons.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/battle/Battle.h"

using namespace vobrk;

namespace {

constexpr int TicksASecond = 20;
constexpr int Fights = 4;  // with and without each card
constexpr const char* Foes[] = {"Goblin", "Slime", "Archer", "Boar"};

std::vector<std::string> Split(const std::string& text, char at) {
    std::vector<std::string> parts;
    size_t begin = 0;
    for (size_t end = 0; end != text.npos; begin = end + 1) {
        end = text.find(at, begin);
        parts.push_back(text.substr(begin, end == text.npos ? end : end - begin));
    }
    return parts;
}

// A hero who plays by itself against foes that don't end.
class Fight {
public:
    Fight(const std::string& hero) : battle({"Siege"}, 1) {
        auto role = std::make_shared<MyRoleData>();
        role->role = hero;
        RoomCustomDataManager::Instance()->playerRoleDataDic[1] = role;
        RoomCustomDataManager::Instance()->roomName = "cards";
        SceneLoader::On().afterLoad.Add(Listener<>(
            [this] { MyLockvaneManager::play->onGameStarted.Add(Listener<>([this] { Begin(); })); }));
        battle.PlayAutomatically(1);
    }

    using Counts = std::map<std::string, double>;
    Counts counts;   // what happened
    Counts numbers;  // the hero's, at their most

    void Play(const std::string& cards, int seconds, int seed) {
        this->cards = cards.empty() ? std::vector<std::string>() : Split(cards, '+');
        RoomCustomDataManager::Instance()->randomSeed = seed;
        seenBuffs.clear();
        seenHolders.clear();
        reinforced = 0;
        battle.onTick = nullptr;
        battle.BeginAnew("Siege");
        const int begin = battle.ticks;
        battle.onTick = [this] { Count(); };
        while (battle.ticks - begin < seconds * TicksASecond) battle.NextTick();
    }

private:
    void Begin() {
        LockvaneManager::Timer().SetTimer(
            [this](int32_t) {
                PropertyHolder& hero = *PropertyManager::Instance()->GetHolder(1);
                for (const std::string& id : cards) {
                    if (BottleConfig::Instance->TryGet(id)) {
                        hero.bottleManager->UseBottle(id, 1, false);
                    } else {
                        hero.equipmentManager->PickUpRewardCard(CardConfig::Instance->Get(id));
                    }
                }
            },
            FP::EN1);
        LockvaneManager::Timer().SetTimer([this](int32_t) { Reinforce(); }, FP(), 100000, FP::One);
    }

    void Reinforce() {
        int wanted = 6;
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (holder->isPlayer() && holder->isDead()) holder->Reborn(true, true);
            wanted -= !holder->isDead() && !IsOurs(*holder);
        }
        for (; wanted > 0; wanted--) {
            GameResourceManager::LoadSyncAndSyncInstantiate(Foes[reinforced++ % std::size(Foes)],
                                                            Battle::FreePlace(13, 6), 0);
        }
    }

    static bool IsOurs(const PropertyHolder& holder) {
        return holder.isPlayer() || holder.belongPlayerHolderIndex != 0 || holder.FollowTargetIndex() != 0;
    }

    void Count() {
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            const bool isOurs = IsOurs(*holder);
            if (seenHolders.insert(index).second && holder->health) {
                if (isOurs && !holder->isPlayer()) counts["summoned " + holder->propertyConfig()]++;
                holder->health->onHurt.Add(Listener<DamageParam, int>(
                    [this, isOurs](const DamageParam& hit, int dealt) { CountHit(isOurs, hit, dealt); }));
            }
            const BuffSkillContainer* buffs =
                holder->skillController ? holder->skillController->buffSkillContainer.get() : nullptr;
            if (!buffs) continue;
            for (auto& data : buffs->buffSkillDataList) {
                if (data->index == -1 || !seenBuffs.insert({index, data->index}).second) continue;
                counts[(isOurs ? "we get " : "foes get ") + data->buffSkillConfig]++;
            }
        }
        for (BaseBullet* bullet : World::FindComponents<BaseBullet>()) {
            if (!bullet->isDestroy && bullet->holderIndex == 1)
                counts["seconds of " + Split(bullet->Owner()->name, '_')[0]] += 1.0 / TicksASecond;
        }
        const PropertyHolder& hero = *PropertyManager::Instance()->GetHolder(1);
        CountNumbers(hero);
        if (hero.health->curHP() > health) counts["healed"] += hero.health->curHP() - health;
        health = hero.health->curHP();
    }

    void CountNumbers(const PropertyHolder& hero) {
        auto have = [&](const char* what, double number) { numbers[what] = std::max(numbers[what], number); };
        have("most health", hero.health->maxHP);
        have("most shield", hero.health->maxShield);
        have("speed", hero.GetSpeed().AsFloat());
        have("added to 1000 damage", hero.GetDamageInternal(1000, {1}, CauseDamageType::Skill, nullptr));
        have("added to critical chance", hero.GetAddCriticalChange(std::vector{1}));
        const BaseWeapon* weapon = hero.equipmentManager->weapon.Get();
        const SkillHolder* skills = weapon ? weapon->skillHolder.get() : nullptr;
        if (!skills || !skills->skillContainerArray[0]->attackIntervalSkillCondition) return;
        const FP interval = skills->skillContainerArray[0]->attackIntervalSkillCondition->attackDeltaTime();
        have("attacks a second", 1 / interval.AsFloat());
    }

    void CountHit(bool isOurs, const DamageParam& hit, int dealt) {
        if (dealt <= 0) return;
        if (isOurs) {
            counts["hits we took"]++;
            return;
        }
        counts["damage"] += dealt;
        counts["damage of type " + std::to_string(hit.damageType.empty() ? 0 : hit.damageType[0])] += dealt;
    }

    Battle battle;
    std::vector<std::string> cards;
    std::set<std::pair<int, int>> seenBuffs;
    std::set<int> seenHolders;
    int reinforced = 0, health = 0;
};

double At(const Fight::Counts& counts, const std::string& what) {
    const auto found = counts.find(what);
    return found == counts.end() ? 0 : found->second;
}

void PrintDifference(const Fight::Counts& without, const Fight::Counts& with, double leastShare) {
    Fight::Counts all = without;
    all.insert(with.begin(), with.end());
    for (const auto& [what, unused] : all) {
        const double before = At(without, what), after = At(with, what);
        if (std::abs(after - before) <= leastShare * std::abs(before)) continue;
        std::printf("    %-34s %8.1f -> %8.1f\n", what.c_str(), before, after);
    }
}

// Beyond the buffs that the cards themselves are.
bool BringsAnythingNew(const std::string& cards, const Fight::Counts& without, const Fight::Counts& with) {
    std::set<std::string> own;
    for (const std::string& id : Split(cards, '+')) {
        const CardConfigRow* card = CardConfig::Instance->TryGet(id);
        for (const std::string& buff : card ? card->BuffSkill : BottleConfig::Instance->Get(id)->AddBuffSkill)
            own.insert("we get " + buff);
    }
    return std::ranges::any_of(
        with, [&](auto& count) { return !own.contains(count.first) && At(without, count.first) == 0; });
}

}  // namespace

int main(int count, char** arguments) {
    std::string hero = "BloodMage";
    int seconds = 300;
    std::vector<std::string> cards;
    for (int i = 1; i < count; i++) {
        const std::string argument = arguments[i];
        auto value = [&] { return i + 1 < count ? arguments[++i] : ""; };
        if (argument == "--hero") {
            hero = value();
        } else if (argument == "--seconds") {
            seconds = std::atoi(value());
        } else {
            cards.push_back(argument);
        }
    }
    Log::SetPrinted(Log::Level::Warning);
    Battle::HoldClock();
    Battle::LoadGame();
    if (cards.empty()) {
        for (const auto& row : CardConfig::Instance->rowList()) {
            if (row.PickUpAsOther == 3) cards.push_back(row.ID);
        }
    }

    Fight fight(hero);
    auto play = [&](const std::string& card) {
        fight.counts.clear();
        fight.numbers.clear();
        for (int seed = 1; seed <= Fights; seed++) fight.Play(card, seconds, seed);
    };
    play("");
    const Fight::Counts without = fight.counts, numbers = fight.numbers;
    bool isEachOfUse = true;
    for (const std::string& card : cards) {
        play(card);
        const double damage = At(fight.counts, "damage") / At(without, "damage");
        std::printf("%s: damage %+.0f %%\n", card.c_str(), 100 * (damage - 1));
        PrintDifference(numbers, fight.numbers, 0);
        PrintDifference(without, fight.counts, 0.1);
        if (fight.numbers != numbers || BringsAnythingNew(card, without, fight.counts)) continue;
        std::printf("    it changes nothing!\n");
        isEachOfUse = false;
    }
    return isEachOfUse ? 0 : 1;
}
