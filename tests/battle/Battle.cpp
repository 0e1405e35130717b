#include "tests/battle/Battle.h"

#include "engine/base/LvRandom.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/SceneName.h"
#include "game/core/SerializeDataKey.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/Neighbours.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"

namespace vobrk {

namespace {

constexpr const char* Heroes[] = {"BloodMage", "Bowman", "Old", "BloodMage"};
constexpr const char* Foes[] = {"Goblin", "Archer", "Goblin", "Bomber"};
constexpr int Seed = 20261223;

// Runs about and shoots; another way every now and then.
struct Hands : IInput {
    void Update() override {
        const uint32_t mood = static_cast<uint32_t>(LockvaneManager::Ticks() / 16 * 7 + 1) * 2654435761u;
        moveInput = LvVector2(static_cast<int>(mood >> 8 & 7) - 3, static_cast<int>(mood >> 16 & 7) - 3);
        moveInput = moveInput.normalized();
        isButton[static_cast<int>(ButtonName::Button1)] = mood >> 24 & 1;
    }
    LvVector2 Direction1(const LvTransform2D&) const override { return -moveInput; }
};

// In every room.
void AtEachStart(const std::function<void()>& work) {
    SceneLoader::On().afterLoad.Add(
        Listener<>([work] { MyLockvaneManager::play->onGameStarted.Add(Listener<>(work)); }));
}

}  // namespace

Battle::Battle(const std::string& room, int heroes) {
    AssetPackage& assets = AssetPackage::Default();
    for (const char* folder :
         {"content/settings", "content/tables", "content/battle", "tests/battle/content"}) {
        assets.AddFolder(folder);
    }
    AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
    ConfigManager::Init(tables, true);
    World::KeepAcrossScenes(World::Instantiate("^^GlobalSerializeData.prefab"));
    SceneLoader::On().afterUnload.Add(Listener<std::string>(&SceneName::AfterSceneUnloaded));
    InputManager::SetInstance(std::make_unique<Hands>());
    neighbours->updateInputDevice = [] { InputManager::Instance()->Update(); };

    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    run.randomSeed = Seed;
    for (int id = 1; id <= heroes; id++) {
        auto role = std::make_shared<MyRoleData>();
        role->role = Heroes[id - 1];
        run.playerRoleDataDic[id] = role;
        run.playerNameDic[id] = role->role;
    }
    RoomCustomDataManager::hooks->loadReplay = [this] { EnterNextRoom(); };
    EventDispatcher::Instance().AddListener(EventName::GameEvent::OnFinish,
                                            Listener<bool>([this](bool isWon) {
                                                state.Line(isWon ? "won" : "lost");
                                                isOver = true;
                                            }));
    SceneLoader::On().afterLoad.Add(Listener<>([this] {
        MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([this] {
            ticks++;
            if (onTick) onTick();
        }));
    }));
    SceneLoader::Load(room);
}

Battle::~Battle() {
    EventDispatcher::Instance().ClearListener(EventName::GameEvent::OnFinish);
    RoomCustomDataManager::hooks->loadReplay = nullptr;
    World::Quit();
}

// As a run goes on that is recorded: with what the heroes bring from the last room.
void Battle::EnterNextRoom() {
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    for (const LeavingPlayer& player : RoomCustomDataManager::hooks->leavingPlayers()) {
        run.playerDataDic[player.id] = player.playerData;
    }
    run.level++;
    run.randomSeed++;
    SceneLoader::Load(SceneSerializeData::Value(SerializeDataKey::NextSceneKey));
}

void Battle::NextTick() {
    auto stands = [] {
        return !SceneLoader::IsLoading() && MyLockvaneManager::instance() &&
               MyLockvaneManager::instance()->Lockstep();
    };
    if (!stands()) {
        while (!stands()) World::Frame(0);
        MyLockvaneManager::ForceStart();
    }
    MyDefaultLockstep& lockstep = *MyLockvaneManager::instance()->Lockstep();
    if (lockstep.ticks % 7 == 0) World::Frame(0.01);
    for (auto& player : lockstep.players) {
        lockstep.TakeRecord(SyncedData(player->playerInfo->id, lockstep.ticks, lockstep.curSceneName));
    }
    if (!lockstep.NewUpdate(true)) throw std::logic_error("a tick did not run");
}

void Battle::PlayAutomatically() {
    auto begin = [](int32_t) {
        for (auto& player : LockvaneManager::Players()) {
            PropertyHolder* hero = PropertyManager::Instance()->GetHolder(player->trueIndex);
            hero->inputController->SetCommandAutoAIMode(true, "OfflinePlayerAITree");
        }
    };
    AtEachStart([begin] { LockvaneManager::Timer().SetTimer(begin, 1); });
}

void Battle::Besiege(int foes) {
    AtEachStart([this, foes] { Reinforce(foes); });
}

void Battle::Reinforce(int foes) {
    for (auto& player : LockvaneManager::Players()) {
        PropertyHolder* hero = PropertyManager::Instance()->GetHolder(player->trueIndex);
        if (hero && hero->isDead()) hero->Reborn(true, true);
    }
    for (int i = 0; i < foes; i++) {
        LvVector2 place;
        do {
            place = {LvRandom::Range(-14, 14, RandomSeedType::Normal),
                     LvRandom::Range(-7, 7, RandomSeedType::Normal)};
        } while (!AstarFindNode::IsInsideWall(place));
        SceneObject* foe = GameResourceManager::LoadSyncAndSyncInstantiate(Foes[i % 4], place, 0);
        if (reinforced++ % 2) CampManager::SetSelfCamp(foe, static_cast<int>(CampName::Camp_3));
    }
    LockvaneManager::Timer().SetTimer([this, foes](int32_t) { Reinforce(foes); }, 10);
}

void Battle::WriteDown() {
    for (PropertyHolder* holder : World::FindComponents<PropertyHolder>()) {
        state.Line(holder->Owner()->name, holder->index, holder->pos(), holder->lvTransform2D()->rotation(),
                   holder->health->curHP(), holder->health->curShield());
    }
    for (BaseBullet* bullet : World::FindComponents<BaseBullet>()) {
        state.Line("bullet", bullet->lvTransform2D()->position(), bullet->lvTransform2D()->rotation());
    }
    for (auto& body : Physics2DWorldManager::instance()->GetWorld().Bodies()) {
        if (body->Kind() != BodyKind::Static) state.Text(body->RawState());
    }
    LockvaneManager::Timer().ForEachPending(
        [&](int32_t index, FP callTime, int32_t count) { state.Line("timer", index, callTime, count); });
    for (auto type : {RandomSeedType::Normal, RandomSeedType::Skill}) {
        LvRandom copy = LvRandom::Stream(type);
        state.Line("random", copy.Next());
    }
    state.Text(SceneName::current());
    state.Line("tick", ticks + 1);  // what follows belongs to it
}

}  // namespace vobrk
