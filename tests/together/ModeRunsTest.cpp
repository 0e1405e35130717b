// The battle of the camps and the battlefield, each with as many players as it allows. One game is killed, or
// its player gives up.
#include "game/battle/control/BasePhysicsController.h"
#include "game/battle/drops/Protection.h"
#include "game/config/MoneyType.h"
#include "game/level/shops/IDBStore.h"
#include "game/level/spawn/BaseBornItem.h"
#include "game/session/end/RunEnding.h"
#include "service/kit/Periods.h"
#include "service/kit/Ranks.h"
#include "tests/game/start/EasyRun.h"
#include "tests/together/TogetherTest.h"

using namespace vobrk;

namespace {

struct Fighter : Member {
    using Member::Member;

    // After some seconds all foes fall at once. Each takes what has fallen for them, and leaves.
    void LeadWorld(int second) override {
        const bool isField = party.gameType == GameType::IDB;
        const bool isEasy = second >= (isField ? 5 : 15) || Room() > 1;
        if (isEasy) EasyRun::StrikeNow();
        if (isField && second >= 15) EndWaves();
        for (auto& [index, hero] : PropertyManager::Instance()->propertyDic) {
            if (!hero->isPlayer() || !hero->health) continue;
            hero->health->SetCurHP(hero->health->maxHP);
            if (isEasy) Lead(*hero, second);
        }
    }
    static void EndWaves() {
        for (BaseBornItem* waves : World::FindComponents<BaseBornItem>()) waves->Destroy();
    }
    // Leads the hero to its aim again and again, each time from beside it: a gate doesn't take players who
    // stood where it opened.
    static void Lead(PropertyHolder& hero, int second) {
        const BaseTrigger* aim = EasyRun::Gate();
        for (const BaseTrigger* trigger : World::FindComponents<BaseTrigger>()) {
            const auto* own = trigger->GetComponent<IThrowForSinglePlayer>();
            if (own && own->canSeePlayerIndex == hero.owner->trueIndex &&
                trigger->triggerType == TriggerType::MaterialFall)
                aim = trigger;
        }
        if (!aim) return;
        const LvVector2 place = aim->GetComponent<LvTransform2D>()->position();
        BasePhysicsController::PutAt(hero, second % 3 == 0 ? place + LvVector2(-4, -4) : place);
    }
    // The store has the player's own cards, while the others fight on.
    void LookIntoStore() {
        if (TryPress("IDBStoreBtn")) return;
        const bool isFilled = idbStore->idbStoreDataDic.contains(LockvaneManager::LocalPlayer()->id);
        hasLooked = isFilled && TryPress("closeBtn");
    }
    void Decide() override {
        if (party.gameType == GameType::IDB && !hasLooked) return LookIntoStore();
        for (const char* button : {"farme", "endBtn", "结算战利品", "返回主城"})
            if (TryPress(button)) return;
    }
    void LeaveRun() override { RunEnding::GiveUp(); }

    bool hasLooked = false;
};

struct ModeRunsTest : TogetherTest {
    std::unique_ptr<Member> Make(int number) override {
        return std::make_unique<Fighter>(number, party, network.Port());
    }
    void BeginAll(int gameType, const char* mode) {
        party.gameType = gameType;
        party.mode = mode;
        party.isWhole = true;
        service.isEverythingOpen = true;
        for (int number = 0; number < party.players; number++) Begin(number);
        ASSERT_TRUE(
            Comes([&] { return std::ranges::all_of(Players(), [](auto& one) { return *one.uid; }); }));
        service.accounts.Befriend(members[SharedParty::Host].uid, members[SharedParty::Invited].uid, true);
    }
    // All have fought to the end or left, and are back in the town with what they have won.
    void AwaitAll() {
        EXPECT_TRUE(Comes([&] {
            return std::ranges::all_of(Players(), [&](auto& one) {
                const Session* session = service.FindSession(one.uid);
                return one.isDone && (!session || (Service::IsInTown(*session) && !session->owesAccount));
            });
        }));
        party.isOver = true;
        EXPECT_TRUE(Comes([&] { return processes.empty(); }));
        EXPECT_GT(party.compared, 10);
        EXPECT_EQ(party.differing, 0);
        for (auto& one : Players()) EXPECT_EQ(one.differences, 0);
    }
    int Has(int member, int material) { return service.accounts.Balance(members[member].uid, material); }
};

TEST_F(ModeRunsTest, EitherOfTwoBringsFortuneHomeToTheirCamp) {
    constexpr int fortune = 1246, freeEntries = 2105;
    constexpr int64_t dayOfCamps = 1'769'990'000'000;
    shift = dayOfCamps - Clock::UnixMilliseconds();
    party.players = 2;
    BeginAll(GameType::SZBattle, "SZBattle1");
    const int fortunes[] = {Has(SharedParty::Host, fortune), Has(SharedParty::Invited, fortune)};
    const int entries = Has(SharedParty::Invited, freeEntries);
    ASSERT_TRUE(AllAreIn(1, 5));
    EXPECT_EQ(Has(SharedParty::Invited, freeEntries), entries - 1);
    Kill(SharedParty::Invited);
    Begin(SharedParty::Invited, true);
    AwaitAll();
    for (int member : {SharedParty::Host, SharedParty::Invited})
        EXPECT_EQ(Has(member, fortune), fortunes[member] + 10);
}

TEST_F(ModeRunsTest, ABattlefieldsScoreIsThatOfAllWhoStay) {
    BeginAll(GameType::IDB, "");
    ASSERT_TRUE(AllAreIn(1, 10));
    party.mayHostLeave = true;
    AwaitAll();
    auto places =
        Ranks::First(service, Text("battlefield {0}", Periods::Of(Periods::UntilThursday, service.Now())),
                     SharedParty::size);
    Ranks::ShareEqual(places);
    ASSERT_EQ(places.size(), 4u);
    for (int i = 0; i < 3; i++) EXPECT_EQ(places[i].place, 1) << i;
    EXPECT_EQ(places[3].place, 2);
    EXPECT_EQ(places[3].uid, members[SharedParty::Host].uid);
}

}  // namespace
