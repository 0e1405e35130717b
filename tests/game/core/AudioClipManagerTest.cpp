#include "game/core/AudioClipManager.h"

#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Text.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/core/SystemStateManager.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

// Writes down what it is asked for; clips are texts that hold their names.
class Heard : public ISoundPlayer {
public:
    std::string Take() { return std::exchange(log, ""); }
    float Length(Asset&) override { return 3; }
    int Play(const std::shared_ptr<Asset>& clip, float volume, float pitch, bool loop, float) override {
        log += Text("{0}={1} at {2} x{3}{4} ", ++lastIndex, Name(*clip), volume, pitch, loop ? " loop" : "");
        return lastIndex;
    }
    void Pause(int index, float fadeOut) override { log += Text("pause {0} in {1} ", index, fadeOut); }
    void Pause(const Asset& clip) override { log += Text("pause {0} ", Name(clip)); }
    void ChangeVolume(int index, float volume) override { log += Text("{0} at {1} ", index, volume); }

private:
    static std::string Name(const Asset& clip) { return dynamic_cast<const TextAsset&>(clip).text; }
    std::string log;
    int lastIndex = 0;
};

class AudioClipManagerTest : public testing::Test {
protected:
    void SetUp() override {
        for (const char* name : {"hit", "a", "b"}) folder.Write(std::string(name) + ".mp3", name);
        folder.Write("SoundEffects.prefab", R"({"parts": ["SerializeData"], "data": [
            ["Hit", {"a": "^^hit.mp3"}], ["Hit", {"a": "^^a.mp3"}], ["Text", "no clip"], ["A", {"a": "^^a.mp3"}]]})");
        folder.Write("Lobby.scene", "{}");
        AssetPackage::Default().AddFolder(folder.path);
        AudioClipManager::soundPlayer = &heard;
        AudioClipManager::Init();
    }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
        AudioClipManager::soundPlayer = nullptr;
        SystemStateManager::isReconnecting = nullptr;
    }
    TestFolder folder;
    Heard heard;
};

TEST_F(AudioClipManagerTest, OneEffectStartsAtMostFourTimesInAShortWhile) {
    for (int expected : {1, 2, 3, 4, -1}) EXPECT_EQ(AudioClipManager::PlayEffectSound("Hit"), expected);
    EXPECT_EQ(AudioClipManager::PlayEffectSound("A"), 5);
    World::Frame(0.11);
    EXPECT_EQ(AudioClipManager::PlayEffectSound("Hit"), -1);  // the window before still counts
    World::Frame(0.25);
    EXPECT_EQ(AudioClipManager::PlayEffectSound("Hit"), 6);

    AudioClipManager::PlayButtonSound("A");
    heard.Take();
    AudioClipManager::PausePlayingEffectSound();
    EXPECT_EQ(heard.Take(), "pause 6 in 0 ");
    SceneLoader::Load("Lobby");
    World::Frame(0.1);
    EXPECT_EQ(heard.Take(), "pause hit ");
}

// The player agrees to the terms before the game has begun.
TEST_F(AudioClipManagerTest, TheFirstPressIsHeardAndAnUpdateMayBringOtherSounds) {
    World::Quit();
    AudioClipManager::PlayButtonSound("Hit");
    EXPECT_EQ(heard.Take(), "1=hit at 1 x1 ");
    folder.Write("new", R"({"parts": ["SerializeData"], "data": [["New", {"a": "^^b.mp3"}]]})");
    AssetPackage::Default().Update("SoundEffects.prefab", folder.path / "new");
    AudioClipManager::Init();
    for (const char* sound : {"Hit", "New"}) AudioClipManager::PlayButtonSound(sound);
    EXPECT_EQ(heard.Take(), "2=b at 1 x1 ");
}

TEST_F(AudioClipManagerTest, EffectsHaveTheirVolumeAndLength) {
    AudioClipManager::ChangeEffectSoundVolume(0.5f);
    AudioClipManager::PlayEffectSoundInTime("Hit", 1.5f, true);
    EXPECT_EQ(heard.Take(), "1=hit at 0.5 x2 loop ");
    EXPECT_EQ(AudioClipManager::PlayEffectSound("Text"), -1);
    SystemStateManager::isReconnecting = [] { return true; };
    EXPECT_EQ(AudioClipManager::PlayEffectSound("Hit"), -1);
    EXPECT_EQ(heard.Take(), "");
}

TEST_F(AudioClipManagerTest, LoopsAreSilentInAHaltedBattleAndEndWithIt) {
    AudioClipManager::PlayEffectSound("Hit", true);
    World::Frame(1);  // long ago
    heard.Take();
    AudioClipManager::HoldLoops(true);
    AudioClipManager::HoldLoops(true);
    EXPECT_EQ(heard.Take(), "1 at 0 ");
    AudioClipManager::HoldLoops(false);
    EXPECT_EQ(heard.Take(), "1 at 1 ");
    AudioClipManager::PauseAllSound();
    EXPECT_THAT(heard.Take(), testing::HasSubstr("pause 1 in 0 "));
    AudioClipManager::HoldLoops(true);
    EXPECT_EQ(heard.Take(), "");
    AudioClipManager::HoldLoops(false);
}

TEST_F(AudioClipManagerTest, TheTownsMusicComesBackAndNotTheLogins) {
    for (const char* music : {"a", "b"}) AudioClipManager::PlayBGM(music, true);
    AudioClipManager::OverrideBGM("a", true);
    heard.Take();
    AudioClipManager::OverrideBGM("a", false);
    EXPECT_THAT(heard.Take(), testing::EndsWith("=b at 1 x1 loop "));
    AudioClipManager::PauseBGM();
}

TEST_F(AudioClipManagerTest, MusicComesBackWhenAnOtherOneEnds) {
    AudioClipManager::OverrideBGM("a", true);
    AudioClipManager::OverrideBGM("b", true);
    heard.Take();
    AudioClipManager::OverrideBGM("b", false);
    EXPECT_EQ(heard.Take(), "pause 2 in 2 3=a at 1 x1 loop ");
    AudioClipManager::PlayBGM("missing", true);
    EXPECT_EQ(heard.Take(), "");
    AudioClipManager::ChangeBGMVolume(0.25f);
    AudioClipManager::PauseBGM();
    AudioClipManager::OverrideBGM("a", false);
    EXPECT_EQ(heard.Take(), "3 at 0.25 pause 3 in 2 ");
}

}  // namespace
