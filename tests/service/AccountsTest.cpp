// Ways into an account, and what thieves make of them.
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/platform/SaveFiles.h"
#include "game/protocol/messages/AccountEntryMessages.h"
#include "game/protocol/messages/FriendMessages.h"
#include "game/words/EmailRule.h"
#include "service/AccountSnapshot.h"
#include "service/Goods.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

using namespace vobrk;

namespace {

constexpr int done = 2001, hasNoName = 2002;

struct AccountsTest : testing::Test {
    TestFolder folder;
    RestoredTables tables;
    int64_t now = 1'700'000'000'000;
    std::optional<Service> service;
    AccountsTest() {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        service.emplace(ServiceSettings{.now = [this] { return now; }});
    }

    static int Login(Player& player, const std::string& email, const std::string& password,
                     bool isRegister = false) {
        player.ticket.clear();
        return player.Login({{"loginType", "1"},
                             {"email", email},
                             {"password", password},
                             {"isRegister", isRegister ? "1" : "0"}});
    }
    static int Bind(Player& player, const std::string& email, const std::string& password, int type = 1) {
        C2S_Assoc request;
        request.assocType = type;
        request.email = email;
        request.password = password;
        player.Tell(request);
        return player.Told<S2C_Assoc>().rtCode;
    }
    // Of everything that lies on the disk.
    bool IsOnDisk(const std::string& secret) const {
        for (auto& file : std::filesystem::recursive_directory_iterator(folder.path)) {
            if (!file.is_regular_file()) continue;
            std::ifstream in(file.path(), std::ios::binary);
            const std::string bytes{std::istreambuf_iterator<char>(in), {}};
            if (bytes.find(secret) != std::string::npos) return true;
        }
        return false;
    }
};

TEST_F(AccountsTest, AnAddressIsWordsAndAPasswordPlainLetters) {
    for (const char* email : {"a.b-c@mail.example.org", "猎人_1+2@例子.中国"})
        EXPECT_TRUE(IsEmailAddress(email));
    for (const char* email :
         {"", "a", "@a.b", "a@b", "a@b..c", "a..b@c.d", "a@b.c ", "a@b@c.d", ".a@b.c", "a@b.c."})
        EXPECT_FALSE(IsEmailAddress(email)) << email;
    EXPECT_EQ(FaultInPassword("abc12"), PasswordFault::Length);
    EXPECT_EQ(FaultInPassword(std::string(21, 'a')), PasswordFault::Length);
    EXPECT_EQ(FaultInPassword("abc 123"), PasswordFault::Characters);
    EXPECT_EQ(FaultInPassword("abc123"), PasswordFault::None);
}

TEST_F(AccountsTest, AGuestIsFoundAgainFromAnotherDevice) {
    Player guest(*service), lost(*service);
    guest.Begin("guest");
    const std::string uid = guest.uid;
    EXPECT_EQ(Bind(guest, "Guest@mail.org", "secret77"), done);
    EXPECT_EQ(Snapshot(*service, uid).loginType, 1);
    EXPECT_EQ(Bind(guest, "other@mail.org", "secret77"), 4018);  // twice
    guest.link.Close();
    EXPECT_EQ(Login(lost, "guest@MAIL.org", "secret77"), done);
    EXPECT_EQ(lost.uid, uid);
    EXPECT_FALSE(lost.ticket.empty());
    EXPECT_FALSE(IsOnDisk("secret77"));
}

TEST_F(AccountsTest, ANewAccountNeedsAFreeAddress) {
    Player player(*service), thief(*service);
    EXPECT_EQ(Login(player, "a@mail.org", "secret77", true), hasNoName);
    EXPECT_EQ(Login(thief, "a@mail.org", "another7", true), 4016);
    EXPECT_EQ(Login(thief, "mail", "another7", true), 4014);
    EXPECT_EQ(Login(thief, "b@mail.org", "short", true), 4015);
    EXPECT_EQ(Login(thief, "b@mail.org", "secret77"), 4017);  // nobody's
    thief.Begin("thief");
    EXPECT_EQ(Bind(thief, "A@mail.org", "another7"), 4016);
    EXPECT_EQ(Bind(thief, "c@mail.org", "another7", 6), 4002);
    EXPECT_EQ(Snapshot(*service, thief.uid).loginType, 0);
}

TEST_F(AccountsTest, WhoeverGuessesHasToWaitAndSoDoesARightGuess) {
    Player owner(*service), thief(*service);
    Login(owner, "a@mail.org", "secret77", true);
    owner.link.Close();
    for (int i = 0; i < 5; i++) EXPECT_EQ(Login(thief, "a@mail.org", Text("guess{0}", i)), 4017);
    EXPECT_EQ(Login(thief, "a@mail.org", "secret77"), 4089);
    // The service may begin anew in between.
    thief.link.Close();
    service.emplace(ServiceSettings{.now = [this] { return now; }});
    Player again(*service);
    EXPECT_EQ(Login(again, "a@mail.org", "secret77"), 4089);
    now += 15 * 60'000;
    EXPECT_EQ(Login(again, "a@mail.org", "secret77"), hasNoName);
    // One machine asks for many addresses.
    int refused = 0;
    for (int i = 0; i < 30; i++) refused += Login(again, Text("a{0}@mail.org", i), "secret77") == 4089;
    EXPECT_EQ(refused, 11);
}

}  // namespace
