#include "service/Database.h"

#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/platform/SaveFiles.h"
#include "service/Accounts.h"
#include "service/Rescue.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

constexpr int accounts = 2000;
constexpr size_t pageSize = 4096;
constexpr const char* file = "test.db";

struct DatabaseTest : testing::Test {
    TestFolder folder;
    std::string whole;
    DatabaseTest() {
        SaveFiles::SetRoot(folder.path);
        {
            Database database(file);
            Accounts all(database);
            database.Run("CREATE TABLE numbered(id INTEGER PRIMARY KEY AUTOINCREMENT, text TEXT)");
            database.Run("INSERT INTO numbered(text) VALUES('first')");
            database.Step([&] {
                for (int i = 0; i < accounts; i++) all.Credit(all.Add({}), 0, i);
            });
        }
        whole = SaveFiles::Load(file).value();
    }
    size_t Pages() const { return whole.size() / pageSize; }
    // How many accounts there are after a bit of this page has flipped: its first byte says what it is.
    int64_t CountWithout(size_t page) const {
        std::string damaged = whole;
        damaged[page * pageSize] ^= 4;
        SaveFiles::Save(file, damaged);
        Database database(file);
        Accounts all(database);
        all.Credit(all.Add({}), 0, 1);  // it still takes new ones
        return database.Run("SELECT count(*) FROM accounts JOIN balances USING(uid)")[0].Number(0) - 1;
    }
};

TEST_F(DatabaseTest, AFlippedBitCostsNoMoreThanWhatCantBeRead) {
    int64_t left = accounts;
    for (size_t page = Pages() - 8; page < Pages(); page++) left = std::min(left, CountWithout(page));
    std::printf("%ld of %d accounts are left\n", left, accounts);
    EXPECT_GT(left, accounts * 8 / 10);
    EXPECT_TRUE(SaveFiles::Exists("test.db.damaged1"));
}

// With a wrong head nothing behind it can be read, but all our files begin alike.
TEST_F(DatabaseTest, ADamagedHeadCostsNothing) {
    for (size_t place : {0, 15, 16, 17, 18, 19, 21, 23, 28, 30, 31, 47, 59}) {
        std::string damaged = whole;
        damaged[place] ^= place == 59 ? 2 : 4;
        SaveFiles::Save(file, damaged);
        Database database(file);
        EXPECT_EQ(database.Run("SELECT count(*) FROM accounts")[0].Number(0), accounts) << place;
    }
}

TEST_F(DatabaseTest, AKillWhileFilesAreReplacedLosesNothing) {
    std::filesystem::rename(SaveFiles::PathOf(file), SaveFiles::PathOf("test.db.rescued"));
    EXPECT_EQ(Database(file).Run("SELECT count(*) FROM accounts")[0].Number(0), accounts);
}

TEST_F(DatabaseTest, WhatCantBeReadComesFromTheCopy) {
    Database(file).KeepCopy();
    Database(file).Run("CREATE TABLE newer(text TEXT)");
    whole = SaveFiles::Load(file).value();
    for (size_t page = 0; page < Pages(); page += page < 3 ? 1 : 7)
        EXPECT_EQ(CountWithout(page), accounts) << page;
}

// As a power cut may leave it. To start without any data, delete both, or the whole folder.
TEST_F(DatabaseTest, WhatIsEmptyOrGoneComesFromTheCopy) {
    Database(file).KeepCopy();
    const auto count = [] {
        Database database(file);
        Accounts all(database);
        return database.Run("SELECT count(*) FROM accounts")[0].Number(0);
    };
    for (const char* stale : {"", "test.db-wal"}) {  // whose pages fit no longer
        if (*stale) SaveFiles::Save(stale, whole);
        SaveFiles::Save(file, "");
        EXPECT_EQ(count(), accounts);
        SaveFiles::Delete(file);
        EXPECT_EQ(count(), accounts);
    }
    SaveFiles::Delete(file);
    SaveFiles::Delete("test.db.copy");
    EXPECT_EQ(count(), 0);
}

TEST_F(DatabaseTest, IsCopiedOnceADayAlsoAfterAClockThatWasAhead) {
    using std::chrono::days;
    const auto copy = SaveFiles::PathOf("test.db.copy");
    const auto now = std::filesystem::file_time_type::clock::now();
    Database(file).KeepCopy();
    for (auto [made, isOld] :
         {std::pair(now - days(2), true), {now - days(1) / 2, false}, {now + days(365), true}}) {
        std::filesystem::last_write_time(copy, made);
        {
            Clock::Lead lead;
            Database database(file);
            database.Run("SELECT count(*) FROM accounts");
            Clock::Advance(61);
            database.Step([] {});
        }
        EXPECT_EQ(std::filesystem::last_write_time(copy) != made, isOld);
    }
}

// Otherwise that process would go on writing into a file that nobody reads any more.
TEST_F(DatabaseTest, NothingIsReplacedThatAnotherProcessUses) {
    Database other(file);
    other.Run("SELECT count(*) FROM accounts");
    EXPECT_THROW(Rescue(file, "", "rescued.db"), Database::Failure);
}

}  // namespace
