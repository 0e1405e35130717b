#include "game/battle/rules/PlayerBornData.h"

#include "engine/base/InTick.h"
#include "engine/world/Template.h"
#include "game/lockstep/LvFollowTransform2D.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

class PlayerBornDataTest : public LocalLockstep {
protected:
    // The names of the points where players begin, and of the one where they are revived.
    std::string Points(const std::string& fields) {
        auto scene = std::make_shared<Template>("Born", Text(R"({{
            "parts": [["PlayerBornData", {{{0}}}]],
            "kids": [{{"n": "A", "parts": ["LvFollowTransform2D"], "kids": [
                         {{"n": "A1", "parts": ["LvFollowTransform2D"]}}]}},
                     {{"n": "B", "parts": ["LvFollowTransform2D"], "kids": [
                         {{"n": "B1", "parts": ["LvFollowTransform2D"]}},
                         {{"n": "B2", "parts": ["LvFollowTransform2D"]}}]}}]}})",
                                                             fields));
        World::Instantiate(scene);
        StartScene();
        Play(16);
        std::string names;
        for (auto* point : PlayerBornData::Instance()->posDataArray) names += point->Owner()->name + " ";
        return names + "| " + PlayerBornData::Instance()->RandomRebornPoint()->Owner()->name;
    }

    InTick inTick;  // the tests act for the simulation
};

}  // namespace

TEST_F(PlayerBornDataTest, ChildrenAreThePoints) { EXPECT_EQ(Points(""), "A B | A"); }

TEST_F(PlayerBornDataTest, RevivedPlayersMayAppearElsewhere) {
    EXPECT_EQ(Points(R"("probabilityListPerPoint": [0, 1000])"), "A B | B");
}

TEST_F(PlayerBornDataTest, OneOfSeveralLayoutsIsDrawn) {
    EXPECT_EQ(Points(R"("probabilityList": [0, 1000], "probabilityListPerPoint": [0, 1000])"), "B1 B2 | B2");
}
