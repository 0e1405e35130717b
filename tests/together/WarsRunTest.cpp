// Two players race each other in the summer's wars. One game is killed on the way, and its player still comes
// in second.
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/control/LocalPredictionComponent.h"
#include "game/lockstep/LvTransform2D.h"
#include "tests/together/TogetherTest.h"

using namespace vobrk;

namespace {

struct Racer : Member {
    using Member::Member;
    static constexpr int first = 40, second = 43;  // seconds

    void LeadWorld(int now) override {
        const auto all = PropertyManager::Instance()->propertyDic;
        for (auto& [index, hero] : all) {
            if (!hero->isPlayer() || !hero->health) continue;
            hero->health->SetCurHP(hero->health->maxHP);
            const bool arrives = now >= (hero->owner->name == "hunter0" ? first : second);
            const SceneObject* place = World::Find(arrives ? "Finish" : "Start");
            Put(*hero, place->GetComponent<LvTransform2D>()->position());
        }
    }
    static void Put(PropertyHolder& hero, const LvVector2& place) {
        BasePhysicsController::PutAt(hero, place);
    }
    void Decide() override {
        for (const char* button : {"closeBtn", "返回主城"})
            if (TryPress(button)) return;
    }
};

struct WarsRunTest : TogetherTest {
    std::unique_ptr<Member> Make(int number) override {
        return std::make_unique<Racer>(number, party, network.Port());
    }
};

TEST_F(WarsRunTest, BothArriveAndAreGivenWhatTheirPlacesBring) {
    constexpr int trophy = 2096;
    constexpr int64_t dayOfRaces = 1'769'059'200'000;
    shift = dayOfRaces - Clock::UnixMilliseconds();
    party.gameType = GameType::ActivityGamePlay;
    party.mode = "DreamDrama";
    const auto &host = members[SharedParty::Host], &guest = members[SharedParty::Invited];
    ASSERT_TRUE(BeginFriends());
    auto has = [&](auto& one) { return service.accounts.Balance(one.uid, trophy); };
    const int before = has(host);
    ASSERT_EQ(has(guest), before);

    ASSERT_TRUE(Comes([&] { return host.ticks > 40 && guest.ticks > 40; }));
    Kill(SharedParty::Invited);
    Begin(SharedParty::Invited, true);
    ASSERT_TRUE(Comes([&] { return guest.backAfter > 0; }));
    EXPECT_TRUE(Comes([&] { return has(host) > before && has(guest) > before; }));
    EXPECT_EQ(has(host), before + 20);
    EXPECT_EQ(has(guest), before + 15);
    EXPECT_TRUE(Comes([&] {
        return std::ranges::all_of(std::array{&host, &guest}, [&](auto* one) {
            const Session* session = service.FindSession(one->uid);
            return session && Service::IsInTown(*session);
        });
    }));
    party.isOver = true;
    EXPECT_TRUE(Comes([&] { return processes.empty(); }));
    EXPECT_GT(party.compared, 20);
    EXPECT_EQ(party.differing, 0);
}

}  // namespace
