#include <gtest/gtest.h>

#include "engine/assets/Manifest.h"
#include "engine/base/Hash.h"
#include "engine/base/ReadFile.h"
#include "tests/TestFolder.h"

using namespace vobrk;

namespace {

TEST(ManifestTest, TellsWhatAFolderHolds) {
    TestFolder folder;
    folder.Write("tables/CardConfig.txt", "abc");
    folder.Write("Login.scene", "");
    Manifest made = Manifest::Of(folder.path, "1.0.3", [](auto& file) { return Sha1(*ReadFile(file)); });
    EXPECT_EQ(made.ToText(),
              "1.0.3\n"
              "da39a3ee5e6b4b0d3255bfef95601890afd80709 0 Login.scene\n"
              "a9993e364706816aba3e25717850c26c9cd0d89d 3 tables/CardConfig.txt\n");
    EXPECT_EQ(Manifest::Parse(made.ToText()).files, made.files);
}

TEST(ManifestTest, RefusesWhatLeadsOutsideOrIsDamaged) {
    std::string digest(40, 'a');
    for (std::string name :
         {"../outside", "/etc/passwd", "a/../../b", "a//b", "a\\..\\b", "C:x", "", "a/.", ".."})
        EXPECT_THROW(Manifest::Parse("1\n" + digest + " 1 " + name + "\n"), std::runtime_error) << name;
    for (std::string text : {"", "../1\n", "1\naa 1 a\n", "<html>\n"})
        EXPECT_THROW(Manifest::Parse(text), std::runtime_error) << text;
    for (std::string size : {"-1", "x", "1x", ""})
        EXPECT_THROW(Manifest::Parse("1\n" + digest + " " + size + " a\n"), std::runtime_error) << size;
    EXPECT_EQ(Manifest::Parse("1\n" + digest + " 1 a b/..c\n").files[0].name, "a b/..c");
}

}  // namespace
