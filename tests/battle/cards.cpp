// What cards and potions change in a fight: the same fights are played without a card and with it, and what differs is printed.
//     cards [--hero NAME] [--seconds N] [--pictures FOLDER] [CARD...]     several at once: CARD+CARD+POTION
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <map>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/LvRandom.h"
#include "engine/view/SoundPlayer.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/buffs/BuffSkillContainer.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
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
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/battle/Battle.h"
#include "tests/battle/SeenGame.h"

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

    std::map<std::string, double> counts;
    bool isSeen = false;  // its pictures keep up with it

    void Play(const std::string& cards, int seconds, int seed,
              const std::function<void(int second)>& eachSecond) {
        this->cards = cards.empty() ? std::vector<std::string>() : Split(cards, '+');
        RoomCustomDataManager::Instance()->randomSeed = seed;
        seenBuffs.clear();
        seenHolders.clear();
        reinforced = 0;
        battle.onTick = nullptr;
        battle.BeginAnew("Siege");
        const int begin = battle.ticks;
        battle.onTick = [this] { Count(); };
        while (battle.ticks - begin < seconds * TicksASecond) {
            battle.NextTick();
            if (isSeen) World::Frame(1.0 / TicksASecond);
            if ((battle.ticks - begin) % TicksASecond == 0) eachSecond((battle.ticks - begin) / TicksASecond);
        }
        const PropertyHolder& hero = *PropertyManager::Instance()->GetHolder(1);
        counts["most health"] += hero.health->maxHP;
        counts["most shield"] += hero.health->maxShield;
        counts["speed"] += hero.GetSpeed().AsFloat();
        const BaseWeapon* weapon = hero.equipmentManager->weapon.Get();
        const SkillHolder* skills = weapon ? weapon->skillHolder.get() : nullptr;
        if (skills && skills->skillContainerArray[0]->attackIntervalSkillCondition) {
            const FP interval = skills->skillContainerArray[0]->attackIntervalSkillCondition->attackDeltaTime();
            counts["attacks a second"] += 1 / interval.AsFloat();
        }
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
            LvVector2 place;
            do {
                place.x = LvRandom::Range(-13, 13, RandomSeedType::Normal);
                place.y = LvRandom::Range(-6, 6, RandomSeedType::Normal);
            } while (!AstarFindNode::IsInsideWall(place));
            GameResourceManager::LoadSyncAndSyncInstantiate(Foes[reinforced++ % std::size(Foes)], place, 0);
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
        if (hero.health->curHP() > health) counts["healed"] += hero.health->curHP() - health;
        health = hero.health->curHP();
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

void PrintDifference(const std::map<std::string, double>& without, const std::map<std::string, double>& with) {
    auto at = [](const std::map<std::string, double>& counts, const std::string& what) {
        const auto found = counts.find(what);
        return found == counts.end() ? 0 : found->second;
    };
    std::map<std::string, double> all = without;
    all.insert(with.begin(), with.end());
    for (const auto& [what, unused] : all) {
        const double before = at(without, what), after = at(with, what);
        if (std::abs(after - before) <= 0.05 * std::abs(before)) continue;
        std::printf("    %-34s %8.1f -> %8.1f\n", what.c_str(), before, after);
    }
}

}  // namespace

int main(int count, char** arguments) {
    std::string hero = "BloodMage", pictures;
    int seconds = 300;
    std::vector<std::string> cards;
    for (int i = 1; i < count; i++) {
        const std::string argument = arguments[i];
        auto value = [&] { return i + 1 < count ? arguments[++i] : ""; };
        if (argument == "--hero") {
            hero = value();
        } else if (argument == "--seconds") {
            seconds = std::atoi(value());
        } else if (argument == "--pictures") {
            pictures = value();
        } else {
            cards.push_back(argument);
        }
    }
    Log::SetPrinted(Log::Level::Warning);
    SoundPlayer::StaySilent();
    std::optional<SeenGame> game;
    Battle::HoldClock();
    pictures.empty() ? Battle::LoadGame() : void(game.emplace(1280, 720));
    if (cards.empty()) {
        for (const auto& row : CardConfig::Instance->rowList()) {
            if (row.PickUpAsOther == 3) cards.push_back(row.ID);
        }
    }

    Fight fight(hero);
    fight.isSeen = !pictures.empty();
    auto play = [&](const std::string& card) {
        fight.counts.clear();
        for (int seed = 1; seed <= (pictures.empty() ? Fights : 1); seed++) {
            fight.Play(card, seconds, seed, [&](int second) {
                if (pictures.empty() || card.empty()) return;
                std::filesystem::create_directories(pictures);
                const std::string name = Text("{0}/{1}{2}.png", pictures, card, second);
                Stage::TheScreen().Capture().WritePng(name);
            });
        }
        return fight.counts;
    };
    const auto without = play("");
    for (const std::string& card : cards) {
        const auto with = play(card);
        std::printf("%s: damage %+.0f %%\n", card.c_str(), 100 * (with.at("damage") / without.at("damage") - 1));
        PrintDifference(without, with);
    }
}
