/*
 * Tests the record of the current and previous scene names, and the rules that derive game type,
 * difficulty and base map from a name. The names are shared state, so the tests reset them by
 * ending the process lifetime.
 */
#include "game/core/SceneName.h"

#include <gtest/gtest.h>

using namespace vobrk;

namespace {

TEST(SceneNameTest, FollowsTheLoaderAndKnowsKinds) {
    KeptBase::End(Lifetime::Process);
    EXPECT_TRUE(SceneName::IsDriver());
    // The argument becomes the current scene and the former current one becomes the last.
    SceneName::AfterSceneUnloaded("Lobby");
    SceneName::AfterSceneUnloaded("Room1");
    EXPECT_EQ(SceneName::last(), "Lobby");
    EXPECT_EQ(SceneName::current(), "Room1");
    EXPECT_TRUE(SceneName::IsRoomScene());
    // The two checks are not interchangeable: Room1 satisfies IsRoomScene but not IsRoom.
    EXPECT_FALSE(SceneName::IsRoom());
    KeptBase::End(Lifetime::Process);
    EXPECT_EQ(SceneName::current(), "Driver");
}

TEST(SceneNameTest, MapsNamesToGameTypeAndDifficulty) {
    // Close misses are included: DreamDramaMap gives 4, but with a suffix 0, and MySeason is not
    // taken for a season scene.
    struct {
        const char* name;
        int type, difficulty;
    } cases[] = {{"Season_Tower_2", 1, 0},           {"DreamDramaMap", 4, 0},
                 {"DreamDramaMap_new", 0, 0},        {"NewTW_Difficult_3", 11, 1},
                 {"IDB_ImmortalDemonBattle", 12, 0}, {"MySeason", 0, 0}};
    for (const auto& one : cases) {
        EXPECT_EQ(SceneName::ToGameType(one.name), one.type) << one.name;
        EXPECT_EQ(SceneName::ToDifficulty(one.name), one.difficulty) << one.name;
    }
    // The difficulty prefix is cut off here, and the ending First in the next case.
    EXPECT_EQ(SceneName::BigMapSceneToBaseBigMap("Difficult_BigMapGrass"), "BigMapGrass");
    EXPECT_EQ(SceneName::BigMapSceneToBaseBigMap("BigMapFirst"), "BigMap");
    SceneName::AfterSceneUnloaded("SZBattleDifficult_1");
    EXPECT_EQ(SceneName::ToGameType(""), 7);
    EXPECT_EQ(SceneName::ToDifficulty(""), 1);
    KeptBase::End(Lifetime::Process);
}

}  // namespace
