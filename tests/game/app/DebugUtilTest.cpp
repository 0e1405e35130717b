/*
 * Checks how maps are written as text and how numbered debug files collect lines on the desktop,
 * with HOME pointed at a test folder meanwhile.
 */
#include "game/app/DebugUtil.h"

#include <gmock/gmock.h>

#include <map>

#include "tests/TestFolder.h"

using namespace vobrk;

TEST(DebugUtilTest, WritesMapsAndLinesForPeople) {
    EXPECT_EQ(DebugUtil::DebugDic(std::map<int, std::string>{{1, "a"}, {2, "b"}}), "1_a\n2_b\n");
    EXPECT_EQ(DebugUtil::DebugDic(std::map<std::string, std::vector<int>>{{"x", {4, 5}}}), "x\n   4\n   5\n");

    TestFolder home;
    // Copied into a string, because setenv may invalidate the pointer from getenv.
    const std::string before = std::getenv("HOME") ? std::getenv("HOME") : "";
    setenv("HOME", home.path.c_str(), 1);
    DebugUtil::DebugToDesktop(3, "lost");
    std::filesystem::create_directory(home.path / "Desktop");
    DebugUtil::DebugToDesktop(3, "first");
    DebugUtil::DebugToDesktop(3, "second");
    setenv("HOME", before.c_str(), 1);
    std::ifstream file(home.path / "Desktop/Debug_3.txt");
    // "lost" is missing because Desktop didn't exist yet. The later calls append.
    EXPECT_THAT(std::string(std::istreambuf_iterator(file), {}),
                testing::MatchesRegex("\\[....:..:.. ..:..:..\\] first\n\\[....:..:.. ..:..:..\\] second\n"));
}
