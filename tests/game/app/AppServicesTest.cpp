/*
 * Checks stored settings, the word filter and XML pairs against real files. The fixture sends
 * saved files to a test folder before the test body runs; afterwards it quits the world and
 * empties the shared asset package, so one test's content isn't found by the next. The settings
 * tests also quit the world between writing and reading, so the values they read back must have
 * outlived it.
 */
#include <gtest/gtest.h>

#include <sstream>

#include "engine/assets/AssetPackage.h"
#include "engine/platform/SaveFiles.h"
#include "engine/world/World.h"
#include "game/app/PlayerPrefsManager.h"
#include "game/app/XmlHelper.h"
#include "game/words/FilterSensitiveWords.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

class AppServicesTest : public testing::Test {
protected:
    void SetUp() override { SaveFiles::SetRoot(folder.path); }
    void TearDown() override {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    TestFolder folder;
};

TEST_F(AppServicesTest, SettingsAreKeptByKeyAndAccount) {
    using Prefs = PlayerPrefsManager;
    using enum PlayerPrefsKey;
    // The 2 is just the fallback for a missing setting. Reading it stores nothing, as the next
    // check shows.
    EXPECT_EQ(Prefs::GetPlayerPrefs(JoystickType, 2), 2);
    EXPECT_FALSE(Prefs::ContainsPlayerPrefs(JoystickType));
    Prefs::SavePlayerPrefs(JoystickType, 1);
    Prefs::SavePlayerPrefs(BGMVolume, 0.25f);
    Prefs::SavePlayerPrefs(IsLockWeapon, false, "1234");
    Prefs::SavePlayerPrefs(UserChooseHero, std::string("BloodMage"), "1234");
    World::Quit();

    EXPECT_EQ(Prefs::GetPlayerPrefs(JoystickType, 2), 1);
    EXPECT_EQ(Prefs::GetPlayerPrefs(BGMVolume, 1.0f), 0.25f);
    EXPECT_FALSE(Prefs::GetPlayerPrefs(IsLockWeapon, true, "1234"));
    // No value was saved for account 5678, so the fallback comes back although account 1234 holds
    // false.
    EXPECT_TRUE(Prefs::GetPlayerPrefs(IsLockWeapon, true, "5678"));
    EXPECT_EQ(Prefs::GetPlayerPrefs<std::string>(UserChooseHero, "", "1234"), "BloodMage");
    // The stored key is the name of the setting followed directly by the account.
    EXPECT_TRUE(SettingsStore::Default().Contains("UserChooseHero1234"));
}

TEST_F(AppServicesTest, ThePlayersIdentityIsStoredEncrypted) {
    using Prefs = PlayerPrefsManager;
    AssetPackage::Default().AddFolder("content/settings");
    Prefs::SavePlayerPrefsEncryption(PlayerPrefsKey::LastLoginUid, std::string("u-1234"));
    World::Quit();
    EXPECT_TRUE(Prefs::ExistEncryptionKey(PlayerPrefsKey::LastLoginUid));
    // An encrypted value is kept apart from the plain ones, so the plain lookup must not see it.
    EXPECT_FALSE(Prefs::ContainsPlayerPrefs(PlayerPrefsKey::LastLoginUid));
    EXPECT_EQ(Prefs::GetPlayerPrefsEncryption<std::string>(PlayerPrefsKey::LastLoginUid, ""), "u-1234");
    for (auto& file : SaveFiles::Files("")) {
        EXPECT_EQ(SaveFiles::Load(file)->find("u-1234"), std::string::npos) << file;
    }
}

TEST_F(AppServicesTest, FindsAndMasksForbiddenWords) {
    // Bars separate the words. The empty entry between two bars must not match everything: "xa"
    // still passes below.
    folder.Write("filter1.txt", "AB|abc||霜");
    AssetPackage::Default().AddFolder(folder.path);
    FilterSensitiveWords::Init();
    EXPECT_TRUE(FilterSensitiveWords::IsContainSensitiveWords("xABCx"));
    EXPECT_TRUE(FilterSensitiveWords::IsContainSensitiveWords("冰霜"));
    EXPECT_FALSE(FilterSensitiveWords::IsContainSensitiveWords("xa"));
    EXPECT_FALSE(FilterSensitiveWords::IsContainSensitiveWords(""));
    // The longest word wins, so "xABCx" gets three stars for "abc", not two for "AB". Spaces,
    // marks and emoji don't hide a word and get no star: "a-b" becomes "**". A text without
    // forbidden words can change too: "Xy!" becomes "xy", while "Ax!" stays as it is.
    const char* cases[][2] = {{"xABCx", "x***x"}, {"a-b", "**"}, {"Ab ab", "****"}, {"abx ax", "**xax"},
                              {"Ax!", "Ax!"},     {"Xy!", "xy"}, {"", ""},          {"a😀b冰", "**冰"},
                              {"冰霜✂", "冰*"},   {"! -", ""}};
    for (auto& [text, masked] : cases) EXPECT_EQ(FilterSensitiveWords::ChangeToSensitiveWords(text), masked);
}

TEST_F(AppServicesTest, XmlFilesKeepPairsInOrder) {
    using namespace XMLHelper;
    using Texts = std::vector<std::string>;
    XmlHelperWriter writer("pairs.xml");
    writer.CreateElementsInElement(Texts{"a", "b", "a"}, Texts{"1", "2", "3"}, "Root");
    // An XML document has one root, and Root has already taken that place.
    EXPECT_THROW(writer.CreateElement("Second"), std::logic_error);
    EXPECT_THROW(writer.CreateElementsInElement(Texts{"a"}, Texts{"1", "2"}, "Root"), std::invalid_argument);
    writer.Save();

    XmlHelperReader reader("pairs.xml");
    // The key "a" occurs twice. The map ends with the later value 3, while ReadElement below
    // returns the first pair, with 1.
    EXPECT_EQ((reader.ReadElements<std::string, int>("Root")),
              (std::map<std::string, int>{{"a", 3}, {"b", 2}}));
    EXPECT_EQ((reader.ReadElement<std::string, int>("Node", "Root")), std::pair(std::string("a"), 1));
    // The keys "a" and "b" can't be read as int.
    EXPECT_THROW((reader.ReadElements<int, int>("Root")), std::exception);
    EXPECT_THROW((reader.ReadElements<std::string, int>("Other")), std::runtime_error);

    writer.CreateElementsInElement("no name", "x", "Root");
    // The failed save must leave the earlier pairs.xml readable, which the next line checks.
    EXPECT_THROW(writer.Save(), std::runtime_error);
    EXPECT_NO_THROW(XmlHelperReader("pairs.xml"));
    // The text ends inside a tag, so reading must fail instead of returning half a document.
    std::istringstream cut("<Root><Node key=\"a\"");
    EXPECT_THROW(XmlHelperReader{cut}, std::runtime_error);
}

}  // namespace
