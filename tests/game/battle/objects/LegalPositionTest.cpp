#include "game/battle/objects/LegalPosition.h"

#include "engine/world/Template.h"
#include "tests/game/lockstep/LocalLockstep.h"

using namespace vobrk;

namespace {

// A yard of 9 x 9 free cells around the middle. There is a box on the cell to the right of the middle.
class LegalPositionTest : public LocalLockstep {
protected:
    LegalPositionTest() {
        World::Instantiate(std::make_shared<Template>("yard", R"({"parts": [["AstarFindNode", {
            "origin": [-6000, -6000], "rows": [
                "############", "############", "##.........#", "##.........#", "##.........#", "##.........#",
                "##.........#", "##.........#", "##.........#", "##.........#", "##.........#", "############"]}]]})"));
        World::Instantiate(std::make_shared<Template>("box", R"({"at": [1000, 0], "parts": ["LvTransform2D",
            ["LvBoxCollider2D", {"size": [800, 800]}]]})"));
        World::Instantiate(std::make_shared<Template>("gate", R"({"at": [0, 1000], "parts": ["LvTransform2D",
            ["LvBoxCollider2D", {"size": [800, 800], "isTrigger": true}]]})"));
        StartScene();
        Play(2);
        request.playerSize = LvVector2(1, 1);
        request.createObjSize = LvVector2(FP::Half, FP::Half);
    }

    // In whole units: "0,1 -1,1 "
    std::string Places() {
        std::string text;
        Utils::CalculateLegalPosition(request, [&](const std::vector<LvVector2>& places) {
            for (const LvVector2& place : places) {
                text += Text("{0},{1} ", LvMath::Round(place.x).AsInt(), LvMath::Round(place.y).AsInt());
            }
        });
        return text;
    }

    Utils::LegalPositionRequest request;
};

}  // namespace

TEST_F(LegalPositionTest, TriesPlacesInFrontFirst) {
    request.forceSync = true;
    request.createNum = 3;
    EXPECT_EQ(Places(), "1,1 0,1 -1,1 ");
    request.playerRotation = -10;
    EXPECT_EQ(Places(), "1,-1 0,-1 1,1 ");
    request.playerRotation = 180;
    request.canCenter = true;
    EXPECT_EQ(Places(), "0,0 -1,0 -1,-1 ");
    request.createNum = 10;
    EXPECT_EQ(Places(), "0,0 -1,0 -1,-1 0,-1 -1,1 1,-1 0,1 1,1 0,0 0,0 ");
    request.playerPosition = LvVector2(-5, 0);  // in the wall
    request.createNum = 2;
    EXPECT_EQ(Places(), "-5,0 -5,0 ");
}
