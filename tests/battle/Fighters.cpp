#include "tests/battle/Fighters.h"

#include "engine/base/Clock.h"
#include "engine/base/Kinds.h"
#include "engine/base/LvRandom.h"
#include "engine/sim/paths/JobPathFindManager.h"
#include "engine/world/World.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/LockvaneInput.h"
#include "game/lockstep/LvRigidBody2D.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/battle/Battle.h"

namespace vobrk {

namespace {

const Kinds<Component>::Of<Soldier> soldier;
const Kinds<Component>::Of<SoldierTree> soldierTree;
const Kinds<Component>::Of<Hero> hero;
const Kinds<Component>::Of<Bullet> bullet;
const Kinds<Component>::Of<Trap> trap;
const Kinds<Component>::Of<Walls> walls;

Soldier& Of(Task& task) { return *static_cast<SoldierTree*>(task.owner)->soldier; }

struct SeesEnemy : Conditional {
    TaskStatus OnUpdate() override {
        return Of(*this).SeesEnemy() ? TaskStatus::Success : TaskStatus::Failure;
    }
};
struct Strike : Action {
    TaskStatus OnUpdate() override {
        Of(*this).Strike();
        return TaskStatus::Running;
    }
};
struct HasWay : Conditional {
    TaskStatus OnUpdate() override { return Of(*this).HasWay() ? TaskStatus::Success : TaskStatus::Failure; }
};
struct Walk : Action {
    TaskStatus OnUpdate() override { return Of(*this).Walk() ? TaskStatus::Running : TaskStatus::Success; }
};
const Kinds<Task>::Of<SeesEnemy> seesEnemy;
const Kinds<Task>::Of<Strike> strike;
const Kinds<Task>::Of<HasWay> hasWay;
const Kinds<Task>::Of<Walk> walk;

constexpr int Camps[] = {8, 10};
RawState& State() { return Battle::Instance().state; }
FP AngleTo(LvVector2 way) { return FP::Atan2(way.y, way.x) * FP::Rad2Deg; }
int Draw(int below) { return LvRandom::Range(0, below, RandomSeedType::Skill); }

}  // namespace

// --- All who can be hurt

void Fighter::Awake() {
    item = GetComponent<FastPhysicsItem>();
    item->customData = this;
}

void Fighter::OnSyncedStart() { health = 100; }

int Fighter::EnemyMask() const { return 1 << (Owner()->layer == Camps[0] ? Camps[1] : Camps[0]); }

void Fighter::Hurt(int32_t damage) {
    if (health <= 0) return;
    health -= damage;
    State().Line("hurt", Index(), health);
    if (health <= 0) Die();
}

void Fighter::OnSyncedCollisionEnter(const LvCollision2D& collision) {
    State().Line("touch", Index(), collision.contacts[0].point, collision.relativeVelocity);
}
void Fighter::OnSyncedCollisionExit(const LvCollision2D&) { State().Line("part", Index()); }

// --- Soldiers

LvVector2 Soldier::Place() const { return lvTransform2D()->position(); }

void Soldier::OnSyncedStart() {
    Fighter::OnSyncedStart();
    auto* tree = GetComponent<SoldierTree>();
    tree->RestartWhenComplete = true;
    tree->SetExternalBehavior(AssetPackage::Default().Load<BehaviorTreeAsset>("^^Soldier.asset"));
    tree->EnableBehavior();
    number = FastPhysicsManager::GetIndex();
}

void Soldier::OnPreSyncedUpdate() {
    LookAround();
    // Two of all soldiers ask for a way in each tick.
    const int turn = std::max(Battle::Instance().soldiers / 2, 1);
    if ((LockvaneManager::Ticks() + number) % turn == 0) AskForWay();
}

void Soldier::LookAround() {
    Battle& battle = Battle::Instance();
    auto found = [self = LifeRef(this)](FastPhysicsItem* item) {
        if (self) self->enemy = item;
    };
    const int32_t turn = LockvaneManager::Ticks() + number;
    battle.casts++;
    if (turn % 3 == 0) {
        const FP facing = lvTransform2D()->rotation();
        FastPhysicsManager::SectorCastInThread(Place(), 5, facing - 60, facing + 60, found, EnemyMask());
    } else {
        FastPhysicsManager::CircleCastInThread(Place(), 3, found, EnemyMask());
    }
    if (turn % 2 == 0) {
        battle.casts++;
        FastPhysicsManager::BoxCastAllInThread(
            Place(), LvVector2(4, 2), lvTransform2D()->rotation(),
            [index = Index()](const std::vector<FastPhysicsItem*>& items) {
                for (FastPhysicsItem* item : items) State().Line("near", index, item->index());
            },
            -1);
    }
    if (turn % 16 == 0 && enemy) {
        LvPhysics2D::DetailRaycast(
            Place(), enemy->pos(),
            [index = Index()](const LvRaycastHitInfo2D* hit) {
                if (hit) State().Line("behind", index, hit->point, hit->normal);
            },
            1);
    }
}

void Soldier::OnSyncedUpdate() {
    if (pause > 0) pause--;
    const bool isMeasured = MyDefaultLockstep::costs;
    const double before = isMeasured ? Clock::Seconds() : 0;
    BehaviorManager::Tick(GetComponent<SoldierTree>());
    if (isMeasured) Battle::Instance().treeSeconds += Clock::Seconds() - before;
}

void Soldier::Strike() {
    lvRigidBody2D()->SetVelocity(LvVector2());
    if (!enemy || pause > 0) return;
    pause = 20 + Draw(40);
    const FP angle = AngleTo(enemy->pos() - Place());
    lvTransform2D()->SetRotation(angle);
    const int spread = Draw(21);
    Battle::Instance().Shoot(Place(), angle + spread - 10, EnemyMask());
}

bool Soldier::Walk() {
    const LvVector2 rest = way[next] - Place();
    if (rest.LengthSquared() < FP::Quarter) next++;
    lvRigidBody2D()->SetVelocity(HasWay() ? rest.normalized() * FP(3) : LvVector2());
    return HasWay();
}

void Soldier::AskForWay() {
    Battle::Instance().paths++;
    auto answer = [self = LifeRef(this)](const std::vector<LvVector2>& points) {
        if (!self) return;
        self->way = points;
        self->next = 0;
        State().Line("way", self->Index(), static_cast<int64_t>(points.size()),
                     points.empty() ? LvVector2() : points.back());
    };
    const LvVector2 to = Battle::FreePlace();
    switch (number % 4) {
        case 0:
            return JobPathFindManager::StartPath(Place(), to, 1, false, answer,
                                                 JobPathFindManager::FunnelModifier);
        case 1:
            return JobPathFindManager::StartABRandomPath(Place(), to, 1, false, answer, 0);
        case 2:
            return JobPathFindManager::StartRandomPath(Place(), to, 1, false, answer, 0);
        default:
            return JobPathFindManager::FleePath(Place(), to, 10000, 1, false, answer, 0);
    }
}

void Soldier::Die() {
    LockvaneManager::SyncedDestroy(Owner());
    Battle::Instance().Enlist(3);
}

// --- Players

void Hero::OnSyncedInput() {
    // The device: it says the same as the script, whenever it is asked.
    const InputData& input = Battle::Input(owner->id, LockvaneManager::Ticks()).inputData;
    LockvaneInput::SetLvVector2(1, input.GetLvVector2(1));
    LockvaneInput::SetInt(2, input.GetInt(2));
}

void Hero::OnSyncedStart() {
    Fighter::OnSyncedStart();
    lvTransform2D()->SetPosition(Battle::FreePlace());
}

void Hero::OnSyncedUpdate() {
    const LvVector2 move = LockvaneInput::GetLvVector2(1);
    const int32_t shots = LockvaneInput::GetInt(2);
    if (move == LvVector2(FP::MaxValue, FP::MaxValue)) return;
    lvRigidBody2D()->SetVelocity(move);
    if (shots % 8 == 1) Battle::Instance().Shoot(lvTransform2D()->position(), AngleTo(move), EnemyMask());
}

void Hero::Die() {
    health = 100;
    lvTransform2D()->SetPosition(Battle::FreePlace());
}

// --- Bullets and traps

void Bullet::OnSyncedStart() {
    timer = LockvaneManager::Timer().SetTimer(
        [self = LifeRef(this)](int32_t) {
            if (self) Battle::Instance().GiveBack(*self->Owner());
        },
        1);
}

void Bullet::OnPreSyncedUpdate() {
    Battle::Instance().casts++;  // its trigger's
    auto* place = lvTransform2D();
    const LvVector2 step = LvVector2::RotateByOrigin(LvVector2(FP::Half, 0), place->rotation());
    place->SetPosition(place->position() + step);
}

void Bullet::OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) {
    State().Line("hit", item.index(), triggerIndex);
    static_cast<Fighter*>(item.customData.Get())->Hurt(7 + Draw(10));
    LockvaneManager::Timer().RemoveTimer(timer);
    Battle::Instance().GiveBack(*Owner());
}

void Trap::OnSyncedUpdate() {
    auto* place = lvTransform2D();
    place->SetRotation((place->rotation() + 3) % 360);
}

void Trap::OnFastPhysicsItemEnter(FastPhysicsItem& item, int32_t triggerIndex) {
    State().Line("enter", item.index(), triggerIndex);
}
void Trap::OnFastPhysicsItemStay(FastPhysicsItem& item, int32_t) {
    if (Draw(100) < 4) static_cast<Fighter*>(item.customData.Get())->Hurt(5);
}
void Trap::OnFastPhysicsItemExit(FastPhysicsItem& item, int32_t triggerIndex) {
    State().Line("leave", item.index(), triggerIndex);
}

void Walls::Awake() {
    auto* field = GetComponent<AstarFindNode>();
    const GridGraph& grid = field->Graphs()[0];
    for (int y = 0; y < grid.depth; y++) {
        for (int x = 0; x < grid.width; x++) {
            if (grid.gridNodeArray[x + y * grid.width].Walkable) continue;
            SceneObject* wall = World::Create("Wall", Owner());
            wall->localPosition = {x + 0.5f, y + 0.5f};
            wall->AddComponent<LvBoxCollider2D>();
            wall->AddComponent<LvTransform2D>();
        }
    }
}

}  // namespace vobrk
