#include "game/battle/damage/Damage.h"
#include "game/battle/damage/Health.h"
#include "tests/hour/Newcomer.h"

using namespace vobrk;

namespace {

// The first fights of all: exciting, and won by everybody.
TEST_F(Newcomer, WhoeverIsCarelessWinsTheHall) {
    manner = Manner::Careless;
    std::map<std::string, int> hits;
    int all = 0, won = 0;
    double fought = 0;
    constexpr int Times = 20;
    for (int i = 0; i < Times; i++) {
        demonDead = firstHit = 0;
        PlayedRun::Begin({.room = "BeginnerGuideStage1", .hero = "BloodMage"});
        ASSERT_TRUE(Plays([] { return !!PropertyManager::Instance()->localPlayer; }, 10));
        Hero().health->onHurt.Add(Listener<DamageParam, int>([&](const DamageParam& param, int damage) {
            if (damage > 0 && ++all) hits[std::string(param.rowId)]++;
        }));
        won += Plays([this] { return demonDead > 0 || Hero().isDead(); }, 400) && demonDead > 0;
        fought += passed - firstHit;
    }
    for (auto& [skill, count] : hits) std::printf("%-14s %4d\n", skill.c_str(), count);
    std::printf("%d of %d won in %.0f s each, %.1f hits a minute\n", won, Times, fought / Times,
                all * 60 / fought);
    EXPECT_EQ(won, Times);
    EXPECT_LE(all * 60 / fought, 20);
}

}  // namespace
