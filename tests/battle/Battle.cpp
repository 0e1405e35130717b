#include "tests/battle/Battle.h"

#include <filesystem>
#include <limits>
#include <thread>

#include "engine/assets/AssetPackage.h"
#include "engine/base/InTick.h"
#include "engine/base/LvRandom.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/SerializeData.h"
#include "engine/world/World.h"
#include "game/abilities/bullets/BaseBullet.h"
#include "game/battle/BattleState.h"
#include "game/battle/Notices.h"
#include "game/battle/control/BaseInputController.h"
#include "game/battle/control/IInput.h"
#include "game/battle/control/InputManager.h"
#include "game/battle/damage/Health.h"
#include "game/battle/drops/Items.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/entity/PropertyManager.h"
#include "game/battle/objects/GameResourceManager.h"
#include "game/battle/rules/CampManager.h"
#include "game/config/AssetLoadConfig.h"
#include "game/config/ConfigManager.h"
#include "game/config/tables/Spawns.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/core/ReplayRecord.h"
#include "game/core/SceneName.h"
#include "game/core/SerializeDataKey.h"
#include "game/level/spawn/BigAIBornItem.h"
#include "game/lockstep/AstarFindNode.h"
#include "game/lockstep/LvPlayer.h"
#include "game/lockstep/LvTransform2D.h"
#include "game/lockstep/MyDefaultLockstep.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/lockstep/Neighbours.h"
#include "game/lockstep/Physics2DWorldManager.h"
#include "game/protocol/records/MyRoleData.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/battle/Hands.h"

namespace vobrk {

namespace {

constexpr const char* Heroes[] = {"BloodMage", "Bowman", "Old", "BloodMage"};
constexpr const char* Foes[] = {"Goblin", "Archer", "Goblin", "Bomber"};
constexpr int Seed = 20261223;

// Runs `work` at the start of each room.
void AtEachStart(const std::function<void()>& work) {
    SceneLoader::On().afterLoad.Add(
        Listener<>([work] { MyLockvaneManager::play->onGameStarted.Add(Listener<>(work)); }));
}

}  // namespace

void Battle::LoadGame() {
    AssetPackage& assets = AssetPackage::Default();
    assets.Clear();
    if (!std::filesystem::exists("content/settings"))
        throw std::runtime_error("to be called in the project's folder");
    for (const char* folder :
         {"content/settings", "content/tables", "content/battle", "tests/battle/content"}) {
        assets.AddFolder(folder);
    }
    AssetLoadConfig tables(UnloadChoice::UnloadImmediately);
    ConfigManager::Init(tables, true);
    World::KeepAcrossScenes(World::Instantiate("^^GlobalSerializeData.prefab"));
    SceneLoader::On().afterUnload.Add(Listener<std::string>(&SceneName::AfterSceneUnloaded));
    LockvaneManager::ActiveConfig().SetIgnoreLayerCollision(10, 10, true);
}

void Battle::HoldClock() {
    ReplayRecord::replayMode = ReplayMode::LOAD_REPLAY;
    MyLockvaneManager::IsLoadSingleRecord = true;
}

const std::vector<std::string> Battle::Tour = {"Pond", "Orchard", "Crystals", "IDB_ImmortalDemonBattle",
                                               "Duel", "Match",   "Gauntlet", "Survivors"};

Battle::Battle(std::vector<std::string> rooms, int heroes) : rooms(std::move(rooms)) {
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
    EventDispatcher::Instance().AddListener(
        EventName::GameEvent::OnFinish, Listener<bool>([this](bool isWon) { End(isWon ? "won" : "lost"); }));
    // Some modes end by showing their results.
    Notices::screen->openPanel = [this, open = Notices::screen->openPanel](const std::string& name,
                                                                           const std::string& data) {
        if (name == "SummerWarsCountNotification") return End("timed");
        if (open) open(name, data);
    };
    SceneLoader::On().afterLoad.Add(Listener<>([this] {
        MyLockvaneManager::play->onStepUpdateEndAction.Add(Listener<>([this] {
            ticks++;
            if (onTick) onTick();
        }));
    }));
    BeginAnew(this->rooms.front());
    this->rooms.erase(this->rooms.begin());
}

void Battle::End(const char* how) {
    state.Line(how);
    isOver = true;
}

Battle::~Battle() {
    EventDispatcher::Instance().ClearListener(EventName::GameEvent::OnFinish);
    RoomCustomDataManager::hooks->loadReplay = nullptr;
    World::Quit();
}

void Battle::BeginAnew(const std::string& room) {
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    run.playerDataDic.clear();
    run.level = 1;
    isOver = false;
    if (!AssetPackage::Default().ContainsLocation(room))
        throw std::invalid_argument(Text("there is no room {0}", room));
    SceneLoader::Load(room);
}

// Enters the next room as the game does: with what the heroes bring from the last one.
void Battle::EnterNextRoom() {
    if (onLeave) onLeave();
    RoomCustomDataManager& run = *RoomCustomDataManager::Instance();
    for (const LeavingPlayer& player : RoomCustomDataManager::hooks->leavingPlayers()) {
        run.playerDataDic[player.id] = player.playerData;
    }
    run.level++;
    run.randomSeed++;
    SceneLoader::Load(SceneSerializeData::Value(SerializeDataKey::NextSceneKey));
}

void Battle::NextTick() {
    if (isOver && !rooms.empty()) {
        BeginAnew(rooms.front());
        rooms.erase(rooms.begin());
    }
    RunTick(ticksPerFrame, input);
}

void Battle::RunTick(int ticksPerFrame, const std::function<void(SyncedData&)>& input) {
    auto stands = [] {
        return !SceneLoader::IsLoading() && MyLockvaneManager::instance() &&
               MyLockvaneManager::instance()->Lockstep();
    };
    if (!stands()) {
        for (int frame = 0; !stands(); frame++) {
            if (frame > 1000) throw std::runtime_error("the room can't be entered");
            World::Frame(0);
        }
        MyLockvaneManager::ForceStart();
    }
    MyDefaultLockstep& lockstep = *MyLockvaneManager::instance()->Lockstep();
    if (lockstep.ticks % ticksPerFrame == 0) World::Frame(0.01);
    while (!lockstep.DeliverAnswers()) {  // the players must see where the bodies have moved to
        std::this_thread::sleep_for(std::chrono::microseconds(10));  // asking all the time counts as work
    }
    for (auto& player : lockstep.players) {
        SyncedData record(player->playerInfo->id, lockstep.ticks, lockstep.curSceneName);
        if (input) input(record);
        lockstep.TakeRecord(std::move(record));
    }
    if (!lockstep.NewUpdate(true)) throw std::logic_error("a tick did not run");
}

void Battle::PlayAutomatically(int heroes) {
    auto begin = [heroes](int32_t) {
        if (battleState->isPKorDeathMatchMode()) return;  // they would win, and not find the way out
        for (int index = 1; index <= heroes; index++) {
            PropertyHolder* hero = PropertyManager::Instance()->GetHolder(index);
            hero->inputController->SetCommandAutoAIMode(true, "OfflinePlayerAITree");
        }
    };
    AtEachStart([begin] { LockvaneManager::Timer().SetTimer(begin, 1); });
}

void Battle::PlayByHand() {
    input = [](SyncedData& record) {
        auto& hands = static_cast<Hands&>(*InputManager::Instance());
        PropertyHolder* hero = PropertyManager::Instance()->GetHolder(record.inputData.ownerID);
        if (hero && hero->index == 3) hands.WritePlaces(*hero, record);
        if (hero && hero->index == 4) hands.WriteSpeeds(*hero, record);
    };
}

void Battle::Besiege(int foes, int volleyTicks) {
    AtEachStart([this, foes, volleyTicks] {
        Reinforce(foes);
        LockvaneManager::Timer().SetTimer(
            [this, foes, volleyTicks](int32_t) {
                RaiseHeroes();
                if (LockvaneManager::Ticks() % 20 == 0) Reinforce(foes);
                if (volleyTicks > 0) ShootVolleys(volleyTicks);
            },
            FP(), std::numeric_limits<int32_t>::max(), FP());
    });
}

void Battle::Play(int seconds) {
    const int count = (FP(seconds) / LockvaneManager::DeltaTime()).AsInt();
    for (int i = 0; i < count; i++) NextTick();
}

void Battle::InNextTick(std::function<void()> work) {
    InTick simulation;
    LockvaneManager::Timer().SetTimer([work = std::move(work)](int32_t) { work(); }, 0);
}

void Battle::TakeSpawnersAway() {
    InNextTick([] {
        for (auto* spawner : World::FindComponents<BigAIBornItem>())
            GameResourceManager::SyncDestroy(spawner->Owner());
    });
}

std::set<std::string> Battle::FoesInPacks() {
    std::set<std::string> foes;
    for (const BigAIBornItemConfigRow& pack : BigAIBornItemConfig::Instance->rowList())
        foes.insert(pack.PrefabName.begin(), pack.PrefabName.end());
    foes.erase("");
    return foes;
}

LvVector2 Battle::FreePlace(int farthestX, int farthestY) {
    LvVector2 place;
    do {
        place.x = LvRandom::Range(-farthestX, farthestX, RandomSeedType::Normal);
        place.y = LvRandom::Range(-farthestY, farthestY, RandomSeedType::Normal);
    } while (!AstarFindNode::IsInsideWall(place));
    return place;
}

// Revives fallen heroes at another place. So they also come to the gold in the rest of the room, as if they
// had walked there.
void Battle::RaiseHeroes() {
    for (const auto& player : LockvaneManager::Players()) {
        PropertyHolder* hero = PropertyManager::Instance()->GetHolder(player->trueIndex);
        if (!hero->isDead()) continue;
        hero->Reborn(true, true);
        hero->lvTransform2D()->SetPosition(FreePlace(14, 7));
        hero->lvTransform2D()->ForceSetPosition();
    }
}

void Battle::Reinforce(int foes) {
    besiegers.clear();
    for (auto& [index, holder] : PropertyManager::Instance()->propertyDic) {
        if (!holder->isDead() && !holder->isPlayer()) besiegers.push_back(holder);
    }
    for (foes -= static_cast<int>(besiegers.size()); foes > 0; foes--) {
        SceneObject* foe =
            GameResourceManager::LoadSyncAndSyncInstantiate(Foes[reinforced % 4], FreePlace(14, 7), 0);
        if (reinforced++ / 4 % 2) CampManager::SetSelfCamp(foe, static_cast<int>(CampName::Camp_3));
    }
}

void Battle::ShootVolleys(int volleyTicks) {
    const size_t turn = LockvaneManager::Ticks() % volleyTicks;
    for (size_t i = 0; i < besiegers.size(); i++) {
        if (i * volleyTicks / besiegers.size() != turn) continue;
        PropertyHolder* foe = besiegers[i].Get();
        if (foe && !foe->isDead()) Utils::HolderUseSkillOnce(*foe, "Volley", false);
    }
}

void Battle::WriteDown() {
    for (PropertyHolder* holder : World::FindComponents<PropertyHolder>()) {
        if (!holder->health) continue;  // a mecha that was just called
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
    state.Line("tick", ticks + 1);  // what follows belongs to that tick
}

}  // namespace vobrk
