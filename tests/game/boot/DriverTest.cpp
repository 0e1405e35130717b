/*
 * Runs the boot scene against a server within this process, from consent through address, version,
 * manifest and content files to the start of the game. Offer publishes a consistent version;
 * Change and BeSilent then spoil single answers. Start loads the scene, Agree and TryAgain press
 * its buttons, and Comes plays on until a condition holds. The server answers on a thread of its
 * own, so the mutex guards what both sides use. To see the game start a second time, a test calls
 * End and sets GameStart::starts back to 0.
 */
#include <gmock/gmock.h>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Clock.h"
#include "engine/base/Kinds.h"
#include "engine/base/MainThread.h"
#include "engine/platform/SaveFiles.h"
#include "engine/platform/SettingsStore.h"
#include "engine/platform/WebSender.h"
#include "engine/ui/Hand.h"
#include "engine/world/SceneLoader.h"
#include "engine/world/World.h"
#include "game/boot/DownloadPanel.h"
#include "game/boot/DriverConfirmNotification.h"
#include "game/boot/PackageCache.h"
#include "game/boot/PrivacyPolicyPanel.h"
#include "game/core/BuildSetting.h"
#include "tests/AnsweringServer.h"
#include "tests/TestFolder.h"

using namespace vobrk;
using testing::IsSupersetOf;

namespace {

// Stands in for the game, which begins where this test ends.
class GameStart : public Component {
public:
    // Counts across tests and scenes, so it has to be reset before each boot that is to be
    // observed; Starts waits for exactly 1.
    static inline int starts = 0;
    void Awake() override { starts++; }
};
const Kinds<Component>::Of<GameStart> registered;

// A server of content whose files a test can change, damage and take away.
class DriverTest : public testing::Test {
protected:
    void SetUp() override {
        SaveFiles::SetRoot(saved.path);
        MainThread::ClaimForThisThread();
        GameStart::starts = 0;
        Offer("1.0", {{"texts/New.txt", "one"}});
    }
    void TearDown() override { End(); }
    // Also used in the middle of a test. Saved files stay, so the next Start is that of a
    // returning player.
    void End() {
        World::Quit();
        AssetPackage::Default().Clear();
    }
    void Offer(const std::string& version, const std::map<std::string, std::string>& content) {
        TestFolder folder;
        for (auto& [name, text] : content) folder.Write(name, text);
        std::lock_guard guard(mutex);
        // Assigning the whole map removes the files of an earlier version. For 1.0, /cdn gives the
        // base address, DefaultPackage.version the version, and DefaultPackage_1.0.manifest the
        // list of files.
        files = {{"/cdn", server.url + "/files\n"},
                 {"/files/Android/DefaultPackage.version", version + "\n"}};
        files["/files/Android/DefaultPackage_" + version + ".manifest"] =
            Manifest::Of(folder.path, version, [](auto& file) { return FileDigests().Of(file); }).ToText();
        for (auto& [name, text] : content) files["/files/Android/" + name] = text;
    }
    void Change(const std::string& path, const std::string& text) {
        std::lock_guard guard(mutex);
        // The manifest is not computed anew, so a content file changed here no longer fits its
        // digest.
        files[path] = text;
    }
    bool IsSilent(const std::string& path) {
        std::lock_guard guard(mutex);
        return path == silent;
    }
    void BeSilent(const std::string& path) {
        std::lock_guard guard(mutex);
        silent = path;
    }
    void Start() {
        AssetPackage::Default().AddFolder("content");
        BuildSetting::Set("CDNUrl", server.url + "/cdn");
        // Reports go to the same server, so TimesAsked without a path counts them as well.
        BuildSetting::Set("LogServerUrl", server.url);
        SceneLoader::Load("Driver");
        hand.Wait(0.5);
    }
    // Plays on until this has come, while servers answer.
    bool Comes(const std::function<bool()>& what) {
        // 3000 rounds of 0.02 s are 60 s of play. Without a led clock each round also sleeps 1 ms,
        // so a condition that stays false costs at least 3 s of real time.
        for (int i = 0; i < 3000; i++) {
            if (what()) return true;
            // Led time would outrun answers that are truly on their way.
            while (clock && silent == "" && WebSender::CountUnderWay() > 0) usleep(200);
            hand.Wait(0.02);
            if (!clock) usleep(1000);
        }
        return false;
    }
    bool Starts() {
        return Comes([] { return GameStart::starts == 1; });
    }
    bool Shows(const std::string& text) {
        return Comes([&] { return Ui::Dump().find(text) != std::string::npos; });
    }
    void Agree() { EXPECT_TRUE(hand.Press(*PrivacyPolicyPanel::Instance()->agreeBtn)); }
    void TryAgain() {
        hand.Wait(0.5);
        EXPECT_TRUE(hand.Press(*DriverConfirmNotification::Instance()->confirmBtn));
    }
    static std::string Text(const char* address) {
        return AssetPackage::Default().Load<TextAsset>(address)->text;
    }

    // How often the server heard of this file, or of any. It does so on a thread of its own.
    int TimesAsked(const std::string& path = "") {
        std::lock_guard guard(mutex);
        return static_cast<int>(
            std::ranges::count_if(asked, [&](auto& one) { return path.empty() || one == path; }));
    }
    void ForgetAsked() {
        std::lock_guard guard(mutex);
        asked.clear();
    }

    TestFolder saved;
    Hand hand;
    std::mutex mutex;
    std::map<std::string, std::string> files;
    std::vector<std::string> asked;
    // Empty unless a test leads the time. Comes then waits for requests under way instead of
    // sleeping in each round.
    std::optional<Clock::Lead> clock;
    std::string silent;  // a path that gets no answer
    // Declared last and so destroyed first, because its thread uses the members above. IsSilent
    // takes the mutex itself, so it must run before the guard; waiting with the mutex held would
    // also block BeSilent, which ends the wait. A silent request is therefore counted only once it
    // is released.
    AnsweringServer server{[this](const AnsweringServer::Request& request) {
        std::string path = request.path.substr(0, request.path.find('?'));
        while (IsSilent(path)) usleep(1000);
        std::lock_guard guard(mutex);
        asked.push_back(path);
        auto file = files.find(path);
        return file == files.end() ? std::string("404") : file->second;
    }};
};

TEST_F(DriverTest, WaitsForConsentThenBringsNewContent) {
    Start();
    // Not even a report may leave before consent, though the scene has played for 2.5 s by then.
    hand.Wait(2);
    EXPECT_EQ(TimesAsked(), 0);
    Agree();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(Text("^^New.txt"), "one");
    EXPECT_EQ(AssetPackage::Default().version, "1.0");

    // The next start finds all of it here; the one after that gets what has changed.
    for (auto [version, text, downloads] : {std::tuple("1.0", "one", 0), {"1.1", "two", 1}}) {
        End();
        // Added.txt is new in name only: its text "one" has already come as New.txt, so it is not
        // asked for. In the second round only "two" is missing.
        Offer(version, {{"texts/New.txt", text}, {"texts/Added.txt", "one"}});
        ForgetAsked();
        GameStart::starts = 0;
        // No Agree this time, as the consent was saved.
        Start();
        ASSERT_TRUE(Starts());
        EXPECT_EQ(Text("^^New.txt"), text);
        EXPECT_EQ(Text("^^Added.txt"), "one");
        EXPECT_EQ(TimesAsked("/files/Android/texts/New.txt"), downloads);
        EXPECT_EQ(TimesAsked("/files/Android/texts/Added.txt"), 0);
    }
    EXPECT_EQ(SaveFiles::Files("Package").size(), 2u);
}

TEST_F(DriverTest, EachFailureSaysSoAndCanBeTriedAgain) {
    Offer("1.0", {{"texts/New.txt", "one"}});
    // The right answers, with which each step undoes one fault before it makes the next. The
    // faults follow the order of the boot: address, version, manifest, content.
    auto good = files;
    Change("/cdn", "ftp://elsewhere");
    Start();
    Agree();
    EXPECT_TRUE(Shows("获取服务器版本失败"));
    Change("/cdn", good["/cdn"]);
    Change("/files/Android/DefaultPackage.version", "404");
    TryAgain();
    EXPECT_TRUE(Shows("获取服务器版本失败"));
    Change("/files/Android/DefaultPackage.version", "1.0");
    std::string manifest = "/files/Android/DefaultPackage_1.0.manifest";
    // The path in this row climbs out of the folder, which must make the manifest fail.
    Change(manifest, "1.0\n" + std::string(40, 'a') + " 3 ../../outside.txt\n");
    TryAgain();
    EXPECT_TRUE(Shows("更新资源清单失败"));
    Change(manifest, good[manifest]);
    // As long as the text it replaces, so the size does not give it away, but the digest does.
    Change("/files/Android/texts/New.txt", "bad");
    TryAgain();
    EXPECT_TRUE(Shows("下载资源失败"));
    // The file is asked for four times before the failure is shown.
    EXPECT_EQ(TimesAsked("/files/Android/texts/New.txt"), 4);
    EXPECT_EQ(GameStart::starts, 0);
    Change("/files/Android/texts/New.txt", "one");
    TryAgain();
    EXPECT_TRUE(Starts());
    EXPECT_EQ(Text("^^New.txt"), "one");
    // What went wrong was reported, too.
    EXPECT_TRUE(Comes([&] { return TimesAsked("/_eventclick.gif") > 3; }));
}

TEST_F(DriverTest, AFileThatBreaksOffGoesOnWhereItStopped) {
    std::string text(1000, 'x');
    Offer("1.0", {{"texts/New.txt", text}});
    // 1000 bytes in pieces of at most 150 take 7 requests: six bring 900 and the last brings 100.
    // Starting over each time would not get past 150.
    server.mostAtOnce = 150;  // the other answers are shorter
    Start();
    Agree();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(Text("^^New.txt"), text);
    EXPECT_EQ(TimesAsked("/files/Android/texts/New.txt"), 7);
}

TEST_F(DriverTest, ASilentServerIsGivenUpAfterTenSeconds) {
    Offer("1.0", {{"texts/New.txt", "one"}});
    clock.emplace();
    Start();
    std::string folder = "/files/Android/";
    for (auto [path, fault] : std::vector<std::pair<std::string, std::string>>{
             {"/cdn", "获取服务器版本失败"},
             {folder + "DefaultPackage.version", "获取服务器版本失败"},
             {folder + "DefaultPackage_1.0.manifest", "更新资源清单失败"},
             {folder + "texts/New.txt", "下载资源失败"}}) {
        // Silence comes before the press, so that the request runs into it. The first path is
        // asked for after consent, each later one after a retry that gets past the path before it.
        BeSilent(path);
        path == "/cdn" ? Agree() : TryAgain();
        EXPECT_TRUE(Comes([&] {
            usleep(1000);  // the web's thread looks at the clock only once in a real second
            return Ui::Dump().find("重试") != std::string::npos &&
                   Ui::Dump().find(fault) != std::string::npos;
        })) << path;
        // Releases the waiting thread of the server and lets the next try get past this path.
        BeSilent("");
    }
    TryAgain();
    EXPECT_TRUE(Starts());
    EXPECT_EQ(Text("^^New.txt"), "one");
}

TEST_F(DriverTest, AsksForConsentInThePlayersLanguage) {
    BuildSetting::Set("Language", "English");
    Start();
    EXPECT_TRUE(Shows("Terms and privacy")) << Ui::Dump();
    End();
    // The build setting still says English, but the player's saved language comes first.
    SettingsStore::Default().Set<std::string>("Language", "Chinese");
    Start();
    // The text is not to appear, so this plays through all the rounds of Comes.
    EXPECT_FALSE(Shows("Terms and privacy")) << "the player has chosen another";
}

TEST_F(DriverTest, NewContentCannotChangeWhatTheBuildWasGiven) {
    Offer("1.0", {{"settings/BuildSetting.json", R"({"ServerAddress": "elsewhere:1"})"}});
    Start();
    Agree();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(BuildSetting::Get("ServerAddress"), "");
}

TEST_F(DriverTest, ADamagedFileOfTheCacheIsFetchedAgain) {
    Start();
    Agree();
    ASSERT_TRUE(Starts());
    // One file was delivered, so the cache holds one. The damage keeps its length of 3, and only
    // the content can reveal it.
    SaveFiles::Save("Package/" + SaveFiles::Files("Package").at(0), "onx");
    End();
    GameStart::starts = 0;
    Start();
    ASSERT_TRUE(Starts());
    EXPECT_EQ(Text("^^New.txt"), "one");
}

}  // namespace
