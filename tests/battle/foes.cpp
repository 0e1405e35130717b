// What three foes of a kind, or one boss, do to a hero who never fights back, in each room: how many points
// it loses in a minute while it stands here and there, and while it walks in a circle; and which foes get
// stuck on their way or in a wall.
//     foes [ROOM…] [--foe KEY]…     without names the foes of the packs in a few rooms
#include <algorithm>
#include <cstdio>
#include <map>
#include <optional>
#include <set>

#include "engine/base/InTick.h"
#include "engine/base/LocalRandom.h"
#include "engine/base/Log.h"
#include "engine/world/World.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Spawns.h"
#include "game/level/spawn/BigAIBornItem.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvPhysics2D.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "tests/battle/Battle.h"

using namespace vobrk;

namespace {

constexpr int PlaceSeconds = 15, Places = 24, CircleSeconds = 120;
// Of the circle, which it walks as fast as a slow hero can.
constexpr int Radius = 3;
constexpr FP DegreesASecond = 105;

class Arena {
public:
    Arena() : battle({"Siege"}, 1) {
        battle.onTick = [this] { Watch(); };
        Play(1);
    }

    void Enter(const std::string& newRoom) {
        room = newRoom;
        battle.BeginAnew(room);
        Play(1);
        hero = PropertyManager::Instance()->GetHolder(1);
        hero->health->onHurt.Add(
            Listener<DamageParam, int>([this](const DamageParam&, int damage) { lost += damage; }));
        Do([] {
            for (auto* spawner : World::FindComponents<BigAIBornItem>())
                GameResourceManager::SyncDestroy(spawner->Owner());
        });
    }

    void Measure(const std::string& foe) {
        kind = foe;
        isBoss = PropertyConfig::Instance->Get(foe)->CharacterType == 2;
        const int standing = Stand(), walking = Walk();
        std::printf("%-12s %-14s %8.1f", foe.c_str(), room.c_str(),
                    PerMinute(standing, Places * PlaceSeconds));
        walking < 0 ? std::printf("        -") : std::printf(" %8.1f", PerMinute(walking, CircleSeconds));
        std::printf(" %6zu\n", stuck.size());
        for (const std::string& where : stuck) std::printf("    %s\n", where.c_str());
        hasStuck |= !stuck.empty();
        stuck.clear();
    }

    bool hasStuck = false;

private:
    struct Seen {
        LvVector2 place;
        FP since;  // it has stood there
    };

    static double PerMinute(int points, int seconds) { return points * 60.0 / seconds; }

    void Play(int seconds) {
        const FP ticks = FP(seconds) / LockvaneManager::DeltaTime();
        for (int i = 0; i < ticks.AsInt(); i++) battle.NextTick();
    }
    void Do(std::function<void()> work) {
        InTick simulation;
        LockvaneManager::Timer().SetTimer([work = std::move(work)](int32_t) { work(); }, 0);
    }

    int Stand() {
        lost = 0;
        for (int i = 0; i < Places; i++) {
            circle.reset();
            Begin(DrawPlace());
            Play(PlaceSeconds);
        }
        return lost;
    }

    // Less than 0 where no circle is free.
    int Walk() {
        for (int tries = 0; tries < 200; tries++) {
            const LvVector2 middle = DrawPlace();
            bool isFree = true;
            for (int angle = 0; angle < 360; angle += 15) {
                isFree = isFree && AstarFindNode::IsInsideWall(OnCircle(middle, angle));
            }
            if (!isFree) continue;
            Begin(middle);
            circle = middle;
            lost = 0;
            Play(CircleSeconds);
            return lost;
        }
        return -1;
    }

    void Begin(LvVector2 place) {
        at = place;
        foes.clear();
        watchedFrom = LockvaneManager::Time() + 1;  // the last ones have gone by then
        hero->lvTransform2D()->SetPosition(at);
        hero->lvTransform2D()->ForceSetPosition();
        Do([this] {
            for (auto* holder : World::FindComponents<PropertyHolder>()) {
                if (!holder->isPlayer() && holder->lvRigidBody2D())
                    GameResourceManager::SyncDestroy(holder->Owner());
            }
            LvVector2 birth = at;
            while (LvVector2::Distance(birth, at) < 8 || !HasRoom(birth)) birth = DrawPlace();
            for (int i = 0; i < (isBoss ? 1 : 3); i++)
                GameResourceManager::LoadSyncAndSyncInstantiate(kind, birth, 0);
        });
    }

    LvVector2 DrawPlace() {
        while (true) {
            const LvVector2 place{FP(LocalRandom::Range(-14, 14)) + FP::Half,
                                  FP(LocalRandom::Range(-7, 7)) + FP::Half};
            if (AstarFindNode::IsInsideWall(place)) return place;
        }
    }
    bool HasRoom(LvVector2 place) const {
        const GridGraph& ways = AstarFindNode::Instance->Graphs().at(isBoss ? 1 : 0);
        return ways.gridNodeArray[ways.GetNodeIndex(place)].Walkable;
    }
    static LvVector2 OnCircle(LvVector2 middle, FP angle) {
        return middle + LvVector2::RotateByOrigin({Radius, 0}, angle % 360);
    }

    void Watch() {
        if (!hero) return;
        hero->health->SetCurHP(hero->health->maxHP);
        const FP now = LockvaneManager::Time();
        if (circle) {
            hero->lvTransform2D()->SetPosition(OnCircle(*circle, now * DegreesASecond));
            return;
        }
        if (now < watchedFrom) return;
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (holder->isPlayer() || holder->isDead() || !holder->lvRigidBody2D()) continue;
            Seen& foe = foes.try_emplace(index, Seen{holder->pos(), now}).first->second;
            const FP distance = LvVector2::Distance(holder->pos(), at);
            if (LvVector2::Distance(holder->pos(), foe.place) > FP::EN1)
                foe.place = holder->pos(), foe.since = now;
            const bool isInWall = now - foe.since > FP(3) / 2 && IsInWall(*holder);  // a leap may end in one
            const bool isHeldUp = now - foe.since > (isBoss ? 8 : 4) && distance > 4;  // bosses stand to rest
            if (!isInWall && !isHeldUp) continue;
            auto words = [](LvVector2 p) { return Text("{0:.1f},{1:.1f}", p.x.AsFloat(), p.y.AsFloat()); };
            stuck.insert(Text("{0} at {1}, the hero at {2}", isInWall ? "in a wall" : "stands",
                              words(foe.place), words(at)));
            foe.since = now;
        }
    }
    // Deeper than bodies press each other.
    static bool IsInWall(const PropertyHolder& holder) {
        const auto* body = dynamic_cast<const LvCircleCollider2D*>(holder.lvCollider2D());
        if (!body || body->isTrigger() || holder.fastPhysicsItem->isDisable()) return false;
        const Shape core = Shape::Circle(body->radius() * FP(3) / 4);
        return !LvPhysics2D::OverlapGeneric(core, holder.pos(), 0, CampManager::ObstacleMask).empty();
    }

    std::string room, kind;
    bool isBoss = false;
    Battle battle;
    Ref<PropertyHolder> hero;
    LvVector2 at;
    std::optional<LvVector2> circle;
    FP watchedFrom;
    std::map<int, Seen> foes;
    std::set<std::string> stuck;
    int lost = 0;
};

}  // namespace

int main(int count, char** arguments) {
    Log::SetPrinted(Log::Level::Error);
    std::vector<std::string> rooms, foes;
    for (int i = 1; i < count; i++) {
        const bool isFoe = std::string_view(arguments[i]) == "--foe" && i + 1 < count;
        isFoe ? foes.push_back(arguments[++i]) : rooms.push_back(arguments[i]);
    }
    Battle::LoadGame();
    Battle::HoldClock();
    LocalRandom::Seed(1);
    if (rooms.empty()) rooms = {"Pond", "Orchard", "Teeth", "FourDoors"};
    if (foes.empty()) {
        std::set<std::string> known;
        for (const BigAIBornItemConfigRow& pack : BigAIBornItemConfig::Instance->rowList())
            known.insert(pack.PrefabName.begin(), pack.PrefabName.end());
        for (const std::string& foe : known) {
            const auto* row = PropertyConfig::Instance->TryGet(foe);
            if (row && row->CharacterType == 0) foes.push_back(foe);
        }
    }
    std::printf("foe          room           standing  walking  stuck\n");
    Arena arena;
    for (const std::string& room : rooms) {
        arena.Enter(room);
        for (const std::string& foe : foes) arena.Measure(foe);
    }
    return arena.hasStuck;
}
