#include "tests/battle/Battle.h"

#include "engine/base/LvRandom.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/FastPhysicsTrigger.h"
#include "game/lockstep/LvTransform2D.h"

namespace vobrk {

namespace {

constexpr int ThrownOut = 2, Computer = 3;

}  // namespace

Battle::Battle(int soldiers) : soldiers(soldiers) {
    instance = this;
    neighbours->room = this;
    AssetPackage& assets = AssetPackage::Default();
    assets.AddFolder("content/settings");
    assets.AddFolder("tests/battle/content");
    hero = assets.Load<Template>("^^Hero.prefab");
    bullet = assets.Load<Template>("^^Bullet.prefab");
    camps[0] = assets.Load<Template>("^^Red.prefab");
    camps[1] = assets.Load<Template>("^^Blue.prefab");

    World::KeepAcrossScenes(World::Instantiate("^^GlobalSerializeData.prefab"));
    SceneLoader::Load("Battle");
    World::Frame(0);
    LockvaneManager::hooks->getInstantiatePlayerObject = [this](LvPlayer&) {
        return World::Instantiate(hero);
    };
    MyLockvaneManager::play->onGameStarted.Add(On(this, &Battle::OnGameStarted));
    MyLockvaneManager::play->onStepUpdateEndAction.Add(On(this, &Battle::OnStepUpdateEnd));
}

Battle::~Battle() {
    World::Quit();
    instance = nullptr;
}

ILockstepRoom::Connection Battle::GetPlayerConnection(int playerId) const {
    if (ReplayRecord::replayMode != ReplayMode::LOAD_REPLAY) return Connection::Playing;
    if (playerId == ThrownOut) return Connection::KickedOut;
    return playerId == Computer ? Connection::Computer : Connection::Playing;
}

std::vector<std::pair<uint8_t, std::string>> Battle::RecordedPlayers() const {
    return {{1, "a"}, {ThrownOut, "b"}, {Computer, "c"}, {4, "d"}};
}

SyncedData Battle::Input(int id, int32_t tick) {
    SyncedData record(static_cast<uint8_t>(id), tick, "Battle");
    const uint32_t mood = static_cast<uint32_t>(tick / 16 * 7 + id) * 2654435761u;  // changes every 16 ticks
    const int x = static_cast<int>(mood >> 8 & 7) - 3, y = static_cast<int>(mood >> 16 & 7) - 3;
    record.inputData.AddLvVector2(1, LvVector2(x, y));
    record.inputData.AddInt(2, tick);
    return record;
}

void Battle::OnGameStarted() {
    FastPhysicsManager::SetDynamicTreeDic(std::array{0x100, 0x400, 0x3300001});
    for (int i = 0; i < soldiers; i++) Enlist(0);
}

void Battle::RunTo(int32_t tick) {
    MyDefaultLockstep& lockstep = *MyLockvaneManager::instance()->Lockstep();
    while (lockstep.ticks < tick) {
        if (lockstep.ticks % 7 == 0) World::Frame(0.01);
        for (auto& player : lockstep.players)
            lockstep.TakeRecord(Input(player->playerInfo->id, lockstep.ticks));
        if (!lockstep.NewUpdate(true)) throw std::logic_error("a tick did not run");
    }
}

void Battle::WriteDown() {
    for (auto& body : Physics2DWorldManager::instance()->GetWorld().Bodies()) {
        if (body->Kind() != BodyKind::Static) state.Text(body->RawState());
    }
    for (SceneObject* shot : bullets) {
        auto* place = shot->GetComponent<LvTransform2D>();
        if (shot->IsActive()) state.Line(shot->name, place->position(), place->rotation());
    }
    LockvaneManager::Timer().ForEachPending(
        [&](int32_t index, FP callTime, int32_t count) { state.Line("timer", index, callTime, count); });
    for (auto type : {RandomSeedType::Normal, RandomSeedType::Skill}) {
        LvRandom copy = LvRandom::Stream(type);
        state.Line("random", copy.Next());
    }
    state.Line("tick", LockvaneManager::Ticks() + 1);  // what follows belongs to it
}

LvVector2 Battle::FreePlace() {
    for (;;) {
        const int x = LvRandom::Range(1, 59, RandomSeedType::Normal);
        const int y = LvRandom::Range(1, 39, RandomSeedType::Normal);
        const LvVector2 place = LvVector2(x, y) + LvVector2(FP::Half);
        if (AstarFindNode::IsInsideWall(place)) return place;
    }
}

void Battle::Enlist(FP delay) {
    const auto& camp = camps[enlisted++ % 2];
    const LvVector2 place = FreePlace();
    if (delay == FP()) {
        LockvaneManager::SyncedInstantiate2D(camp, place, 0);
    } else {
        LockvaneManager::SyncedInstantiate2D(camp, place, 0, delay);
    }
}

void Battle::Shoot(const LvVector2& from, FP angle, int targetMask) {
    SceneObject* shot;
    if (spareBullets.empty()) {
        shot = bullets.emplace_back(LockvaneManager::SyncedInstantiate2D(bullet, from, angle));
    } else {
        shot = spareBullets.back();
        spareBullets.pop_back();
        shot->SetActive(true);
        shot->GetComponent<LvTransform2D>()->SetPosition(from);
        shot->GetComponent<LvTransform2D>()->SetRotation(angle);
        shot->GetComponent<FastPhysicsTrigger>()->PoolStart();
        LockvaneManager::SyncedRestartBehaviour(shot, true);
    }
    shot->GetComponent<FastPhysicsTrigger>()->layerMask = targetMask;
}

void Battle::GiveBack(SceneObject& shot) {
    if (!LockvaneManager::IsInLockvane(&shot)) return;  // it met two at once
    LockvaneManager::SyncedDisableBehaviour(&shot, true);
    shot.GetComponent<FastPhysicsTrigger>()->ResetObj();
    shot.EndLives();
    shot.SetActive(false);
    spareBullets.push_back(&shot);
}

}  // namespace vobrk
