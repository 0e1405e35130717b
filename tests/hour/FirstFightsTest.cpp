#include "game/battle/damage/Damage.h"
#include "tests/hour/Newcomer.h"

using namespace vobrk;

namespace {

struct FirstFightsTest : Newcomer {
    bool HasWon() const { return demonDead > 0 || SceneName::IsLobby(); }
};

// These fights teach players to step aside, and nobody should fall there.
TEST_F(FirstFightsTest, TheCarelessWinThem) {
    manner = Manner::Careless;
    constexpr int Times = 20;
    for (const char* scene : {"BeginnerGuideStage1", "prologueMap_001"}) {
        std::map<std::string, int> hits;  // by skill
        int all = 0, won = 0;
        fought = 0;
        for (int i = 0; i < Times; i++) {
            demonDead = 0;
            PlayedRun::Begin({.room = scene, .hero = "BloodMage"});
            ASSERT_TRUE(Plays([] { return !!PropertyManager::Instance()->localPlayer; }, 10));
            Hero().health->onHurt.Add(Listener<DamageParam, int>([&](const DamageParam& param, int damage) {
                if (damage > 0) all++, hits[std::string(param.rowId)]++;
            }));
            won += Plays([this] { return HasWon() || Hero().isDead(); }, 400) && HasWon();
        }
        std::printf("%s: %d of %d won in %.0f s of fight, %.1f hits a minute\n", scene, won, Times,
                    fought / Times, all * 60 / fought);
        for (auto& [skill, count] : hits) std::printf("%6d %s\n", count, skill.c_str());
        EXPECT_EQ(won, Times);
        EXPECT_LE(all * 60 / fought, 20);
    }
}

}  // namespace
