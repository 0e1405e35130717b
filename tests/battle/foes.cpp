// Measures what foes do in each room to a hero who never fights back: three of a kind, or one boss. It prints
// how many points the hero loses in a minute while it stands at some places, and while it walks in a circle.
// It also prints which foes get stuck on their way or in a wall.
//     foes [ROOM…] [--foe KEY]…     without names the foes of the packs in a few rooms
//     foes --waves [ROOM…]          what ten seconds of these or all rooms' second waves cost, and what hits
//     walkers
#include <algorithm>
#include <cstdio>
#include <map>
#include <optional>
#include <set>

#include "engine/assets/AssetPackage.h"
#include "engine/base/LocalRandom.h"
#include "engine/base/Log.h"
#include "engine/world/World.h"
#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Spawns.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/FastPhysicsItem.h"
#include "game/lockstep/LvPhysics2D.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "tests/battle/Battle.h"

using namespace vobrk;

namespace {

constexpr int PlaceSeconds = 15, Places = 24, CircleSeconds = 120;
constexpr int WaveSeconds = 10, WaveTries = 60;
constexpr FP SlowestHero = FP(55) * FP::EN1;

class Arena {
public:
    Arena() : battle({"Siege"}, 1) {
        battle.onTick = [this] { Watch(); };
        battle.Play(1);
    }

    void Enter(const std::string& newRoom) {
        Begin(newRoom);
        Battle::TakeSpawnersAway();
    }

    void Measure(const std::string& foe) {
        kind = foe;
        isBoss = PropertyConfig::Instance->Get(foe)->CharacterType == 2;
        const int standing = Stand(), walking = Walk();
        std::printf("%-12s %-14s %8.1f", foe.c_str(), room.c_str(),
                    PerMinute(standing, Places * PlaceSeconds));
        std::printf(" %8.1f", PerMinute(walking, CircleSeconds));
        std::printf(" %6zu\n", stuck.size());
        for (const std::string& where : stuck) std::printf("    %s\n", where.c_str());
        hasStuck |= !stuck.empty();
        stuck.clear();
    }

    // Prints the average loss, and how often the result is right: a standing hero should lose two points or
    // more, a walking one at most one.
    void MeasureWave(const std::string& newRoom) {
        int standing = 0, walking = 0, deadly = 0, spared = 0;
        std::map<std::string, int> walkersLost;
        for (int i = 0; i < WaveTries; i++) {
            const int stood = MeetWave(newRoom, false), walked = MeetWave(newRoom, true);
            for (const auto& [skill, points] : lostBy) walkersLost[skill] += points;
            standing += stood, walking += walked;
            deadly += stood >= 2, spared += walked <= 1;
        }
        auto share = [](int count) { return 100 * count / WaveTries; };
        std::printf("%-24s %8.1f %5d%% %8.1f %5d%%", newRoom.c_str(), double(standing) / WaveTries,
                    share(deadly), double(walking) / WaveTries, share(spared));
        for (const auto& [skill, points] : walkersLost) {
            if (points * 4 > walking) std::printf("  %s", skill.c_str());
        }
        std::printf("\n");
        std::fflush(stdout);
    }

    bool hasStuck = false;

private:
    // A way along the edge of a rectangle.
    struct Round {
        LvVector2 corner, size;
        FP Length() const { return (size.x + size.y) * 2; }
        LvVector2 After(FP way) const {
            way %= Length();
            if (way > size.x + size.y) return corner + size - (After(way - size.x - size.y) - corner);
            return corner + LvVector2(FP::Min(way, size.x), FP::Max(way - size.x, 0));
        }
    };
    struct Seen {
        LvVector2 place;
        FP since;  // since when it has been standing there
    };

    static double PerMinute(int points, int seconds) { return points * 60.0 / seconds; }

    void Begin(const std::string& newRoom) {
        round.reset();
        watchedFrom = FP::MaxValue;
        room = newRoom;
        battle.BeginAnew(room);
        battle.Play(1);
        hero = PropertyManager::Instance()->GetHolder(1);
        hero->health->onHurt.Add(Listener<DamageParam, int>([this](const DamageParam& param, int damage) {
            lost += damage;
            lostBy[std::string(param.rowId)] += damage;
        }));
    }

    int MeetWave(const std::string& newRoom, bool isWalking) {
        Begin(newRoom);
        if (isWalking) round = DrawRound();
        hero->lvTransform2D()->SetPosition(isWalking ? round->corner : DrawPlace());
        hero->lvTransform2D()->ForceSetPosition();
        while (Foes().empty()) battle.NextTick();
        Battle::InNextTick([] {
            for (PropertyHolder* foe : Foes()) foe->Destroy();  // the last one calls the second wave
        });
        battle.NextTick();
        lost = 0;
        lostBy.clear();
        battle.Play(WaveSeconds);
        return lost;
    }
    static std::vector<PropertyHolder*> Foes() {
        std::vector<PropertyHolder*> foes;
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (!holder->isPlayer() && !holder->isDead() && holder->lvRigidBody2D()) foes.push_back(holder);
        }
        return foes;
    }

    int Stand() {
        lost = 0;
        for (int i = 0; i < Places; i++) {
            round.reset();
            Meet(DrawPlace());
            battle.Play(PlaceSeconds);
        }
        return lost;
    }

    int Walk() {
        const Round way = DrawRound();
        Meet(way.corner);
        round = way;
        lost = 0;
        battle.Play(CircleSeconds);
        return lost;
    }

    void Meet(LvVector2 place) {
        at = place;
        foes.clear();
        watchedFrom =
            LockvaneManager::Time() + (isBoss ? 4 : 1);  // the last foes are gone, a boss has woken up
        hero->lvTransform2D()->SetPosition(at);
        hero->lvTransform2D()->ForceSetPosition();
        Battle::InNextTick([this] {
            for (PropertyHolder* foe : Foes()) GameResourceManager::SyncDestroy(foe->Owner());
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
    // A way around without obstacles. It is as close to a circle as the room's walls allow.
    Round DrawRound() {
        const LvVector2 sizes[] = {{5, 5}, {7, 3}, {3, 7}, {9, 2}, {2, 9}};
        for (const LvVector2& size : sizes) {
            for (int tries = 0; tries < 500; tries++) {
                const Round round{DrawPlace(), size};
                bool isFree = true;
                for (int way = 0; way < round.Length() && isFree; way++)
                    isFree = AstarFindNode::IsInsideWall(round.After(way));
                if (isFree) return round;
            }
        }
        throw std::runtime_error("no way around in " + room);
    }

    void Watch() {
        if (!hero) return;
        hero->health->SetCurHP(hero->health->maxHP);
        const FP now = LockvaneManager::Time();
        if (round) {
            hero->lvTransform2D()->SetPosition(round->After(now * SlowestHero));
            return;
        }
        if (now < watchedFrom) return;
        const LvVector2 heroAt = hero->pos();  // blows may have thrown it into a corner
        for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
            if (holder->isPlayer() || holder->isDead() || !holder->lvRigidBody2D()) continue;
            Seen& foe = foes.try_emplace(index, Seen{holder->pos(), now}).first->second;
            const FP distance = LvVector2::Distance(holder->pos(), heroAt);
            if (LvVector2::Distance(holder->pos(), foe.place) > FP::EN1)
                foe.place = holder->pos(), foe.since = now;
            const bool isInWall = now - foe.since > FP(3) / 2 && IsInWall(*holder);  // a leap may end in one
            const bool isHeldUp = now - foe.since > (isBoss ? 8 : 4) && distance > 4;  // bosses stand to rest
            if (!isInWall && !isHeldUp) continue;
            auto words = [](LvVector2 p) { return Text("{0:.1f},{1:.1f}", p.x.AsFloat(), p.y.AsFloat()); };
            stuck.insert(Text("{0} at {1}, the hero at {2}", isInWall ? "in a wall" : "stands",
                              words(foe.place), words(heroAt)));
            foe.since = now;
        }
    }
    // Whether it is deeper in a wall than other bodies can push it.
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
    std::optional<Round> round;  // the way that it walks
    FP watchedFrom;
    std::map<int, Seen> foes;
    std::set<std::string> stuck;
    int lost = 0;
    std::map<std::string, int> lostBy;  // skill
};

int MeasureWaves(std::vector<std::string> rooms) {
    if (rooms.empty()) {
        for (const BigAIBornConfigRow& row : BigAIBornConfig::Instance->rowList()) {
            const bool isRoom = AssetPackage::Default().ContainsLocation(row.ID);
            if (isRoom && row.BornTime > 1) rooms.push_back(row.ID);
        }
    }
    std::printf("second wave of           standing  >= 2  walking  <= 1  a quarter and more by\n");
    Arena arena;
    for (const std::string& room : rooms) arena.MeasureWave(room);
    return 0;
}

}  // namespace

int main(int count, char** arguments) try {
    Log::SetPrinted(Log::Level::Error);
    std::vector<std::string> rooms, foes;
    bool areWaves = false;
    for (int i = 1; i < count; i++) {
        if (std::string_view(arguments[i]) == "--waves") {
            areWaves = true;
            continue;
        }
        const bool isFoe = std::string_view(arguments[i]) == "--foe" && i + 1 < count;
        isFoe ? foes.push_back(arguments[++i]) : rooms.push_back(arguments[i]);
    }
    Battle::LoadGame();
    Battle::HoldClock();
    LocalRandom::Seed(1);
    if (areWaves) return MeasureWaves(std::move(rooms));
    if (rooms.empty()) rooms = {"Pond", "Orchard", "Teeth", "FourDoors"};
    if (foes.empty()) {
        for (const std::string& foe : Battle::FoesInPacks()) {
            const auto* row = PropertyConfig::Instance->TryGet(foe);
            if (row && row->CharacterType == 0) foes.push_back(foe);
        }
    }
    for (const std::string& foe : foes) {
        if (!PropertyConfig::Instance->TryGet(foe)) throw std::invalid_argument("there is no foe " + foe);
    }
    std::printf("foe          room           standing  walking  stuck\n");
    Arena arena;
    for (const std::string& room : rooms) {
        arena.Enter(room);
        for (const std::string& foe : foes) arena.Measure(foe);
    }
    return arena.hasStuck;
} catch (const std::exception& error) {
    std::fprintf(stderr, "%s\n", error.what());
    return 1;
}
