// Checks that entities from a pool fight like new ones. Each foe dies and comes again: once from the pool,
// and once after all pools have been emptied. From then on both fights must be the same. It prints the first
// tick that differs.
//     pools [FOE…] [CARD…]     without names all that fight in packs, and all that cards leave behind
#include <algorithm>
#include <cstdio>
#include <set>

#include "engine/base/Log.h"
#include "engine/base/LvRandom.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/pack/EquipmentManager.h"
#include "game/config/tables/Cards.h"
#include "game/core/IPoolObj.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "tests/battle/Battle.h"

using namespace vobrk;

namespace {

constexpr int FirstLife = 15, Between = 8, SecondLife = 15;  // seconds

// Destroys the objects in the pools, so that new ones must be made.
void EmptyPools() {
    std::vector<SceneObject*> resting;
    for (LvTransform2D* place : World::FindComponents<LvTransform2D>(true)) {
        SceneObject* object = place->Owner();
        if (!object->IsActiveSelf() && !GameResourceManager::NameOf(*object).empty())
            resting.push_back(object);
    }
    for (SceneObject* object : resting) GameResourceManager::SyncDestroy(object);
}

class Duel {
public:
    Duel() : battle({"Clearing"}, 1) {
        battle.PlayAutomatically(1);
        battle.onTick = KeepHeroAlive;
    }

    bool IsAlike(const std::string& key) {
        Fight(key, false);
        const std::vector<std::string> used = std::exchange(ticks, {});
        Fight(key, true);
        const std::vector<std::string> made = std::exchange(ticks, {});
        const auto [one, other] = std::ranges::mismatch(used, made);
        if (one == used.end() && other == made.end()) return true;
        std::printf("%s, tick %td\n%s    new:\n%s", key.c_str(), one - used.begin(),
                    one == used.end() ? "" : one->c_str(), other == made.end() ? "" : other->c_str());
        return false;
    }

private:
    void Fight(const std::string& key, bool isNew) {
        battle.BeginAnew("Clearing");
        battle.Play(1);
        Battle::TakeSpawnersAway();
        const CardConfigRow* card = CardConfig::Instance->TryGet(key);
        if (card) {
            Battle::InNextTick([card] {
                PropertyManager::Instance()->GetHolder(1)->equipmentManager->PickUpRewardCard(card);
            });
        }
        const std::string foe = card ? "Goblin" : key;
        auto add = [foe] { GameResourceManager::LoadSyncAndSyncInstantiate(foe, {4, 0}, 0); };
        Battle::InNextTick(add);
        battle.Play(FirstLife);
        Battle::InNextTick([] {
            for (auto* holder : World::FindComponents<PropertyHolder>()) {
                if (!holder->isPlayer()) holder->Destroy();
            }
        });
        battle.Play(Between);
        if (isNew) Battle::InNextTick(EmptyPools);
        battle.NextTick();
        Battle::InNextTick(add);
        // Stops when several foes come at once. Then the pool decides who moves and draws first, which says
        // nothing about an earlier life.
        for (FP time; time < SecondLife && CountFoes() < 3; time += LockvaneManager::DeltaTime()) {
            battle.NextTick();
            ticks.push_back(Look());
        }
    }

    static void KeepHeroAlive() {
        for (auto* holder : World::FindComponents<PropertyHolder>()) {
            if (holder->isPlayer() && !holder->isDead()) holder->health->SetCurHP(holder->health->maxHP);
        }
    }

    static int64_t CountFoes() {
        return std::ranges::count_if(PropertyManager::Instance()->propertyDic, [](auto& entry) {
            return !entry.second->isPlayer() && entry.second->belongPlayerHolderIndex == 0;
        });
    }

    static std::string Look() {
        RawState state;
        state.keepsLines = true;
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            state.Line("entity", index, holder->pos(), holder->lvTransform2D()->rotation(),
                       holder->health->curHP(), holder->health->curShield());
        }
        std::vector<std::pair<FP, FP>> bullets;
        for (const BaseBullet* bullet : World::FindComponents<BaseBullet>()) {
            const LvVector2 place = bullet->lvTransform2D()->position();
            bullets.emplace_back(place.x, place.y);
        }
        std::ranges::sort(bullets);
        for (auto& [x, y] : bullets) state.Line("bullet", x, y);
        for (auto type : {RandomSeedType::Normal, RandomSeedType::Skill}) {
            LvRandom copy = LvRandom::Stream(type);
            state.Line("random", copy.Next());
        }
        return state.TakeLines();
    }

    Battle battle;
    std::vector<std::string> ticks;
};

}  // namespace

int main(int count, char** arguments) {
    Log::SetPrinted(Log::Level::Error);
    Battle::LoadGame();
    Battle::HoldClock();
    std::set<std::string> names(arguments + 1, arguments + count);
    if (names.empty()) {
        names = Battle::FoesInPacks();
        // Leaves out summons: they push each other aside, and the pool decides who comes first.
        for (const auto& card : NewCardPackageConfig::Instance->rowList())
            if (!card.ID.starts_with("Summon_")) names.insert(card.ID);
    }
    Duel duel;
    int different = 0;
    for (const std::string& name : names) different += !duel.IsAlike(name);
    std::printf("%d of %zu fight in another way\n", different, names.size());
    return different != 0;
}
