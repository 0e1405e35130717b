#include <gmock/gmock.h>

#include "game/battle/Talk.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/Talks.h"
#include "game/core/EventDispatcher.h"
#include "game/core/EventName.h"
#include "game/level/flow/ProcessManager.h"
#include "game/run/RoomCustomDataManager.h"
#include "tests/game/level/LevelTest.h"

using namespace vobrk;

namespace {

struct PeopleTest : LevelTest {
    PeopleTest() { World::Create("Scene")->AddComponent<CustomLockvaneManager>(); }
};

}  // namespace

TEST_F(PeopleTest, APersonSaysSomethingFromTimeToTime) {
    LoadRows<TalkSelfConfig>({{{"ID", "Kate"},
                               {"TalkProbability", "0;1000"},
                               {"Talk_TxLocalize", "A;B"},
                               {"DelayTime", "1000;1000"},
                               {"WaitTime", "2000;2000"}}});
    std::vector<std::string> lines;
    const std::string event = Text("{0}{1}", EventName::GameEvent::OnSpeak, hero->index);
    EventDispatcher::Instance().AddListener(
        event, Listener<std::string, bool>([&](auto& line, bool) { lines.push_back(line); }));
    auto self = (*makeTalkSelf)(*hero);
    InTick([&] { self->Init(TalkSelfConfig::Instance->Get("Kate")); });
    for (int i = 0; i < 30; i++) {
        PlayFor(FP::EN1);
        InTick([&] { self->Tick(); });
    }
    EXPECT_EQ(lines.size(), 2);
    EXPECT_EQ(lines.at(0), "Config/TalkSelfConfig/B");
    InTick([&] { self->Init(nullptr); });
    PlayFor(5);
    InTick([&] { self->Tick(); });
    EXPECT_EQ(lines.size(), 2);
    EventDispatcher::Instance().ClearListener(event);
}

TEST_F(PeopleTest, FollowersComeAlongToTheNextLevel) {
    std::unique_ptr<INpcKeeper> keeper;
    InTick([&] { keeper = ProcessManager::hooks->makeNpcKeeper(); });
    const PropertyHolder* first = Spawn("Slime");
    const PropertyHolder* second = Spawn("Slime");
    for (const PropertyHolder* npc : {first, second, first}) keeper->Register(npc->index, hero->index);
    keeper->Register(999, hero->index);  // this one doesn't exist any more

    auto& saved = *dynamic_cast<ICustomSerializeInGameScene*>(keeper.get());
    RoomCustomDataManager::Instance()->customSerializeDic[saved.customSerializeName()] = saved.Serialize();
    const auto before = World::FindComponents<PropertyHolder>().size();
    InTick([&] { keeper = ProcessManager::hooks->makeNpcKeeper(); });
    PlayFor(1);
    const auto all = World::FindComponents<PropertyHolder>();
    ASSERT_EQ(all.size(), before + 2);
    EXPECT_NE(all[before]->pos(), all[before + 1]->pos());
}
