#include "engine/platform/FileDigests.h"

#include <gtest/gtest.h>

#include "engine/base/Hash.h"
#include "engine/platform/SaveFiles.h"
#include "tests/TestFolder.h"

namespace vobrk {
namespace {

TEST(FileDigestsTest, ReadsAFileOnlyWhenItHasChanged) {
    TestFolder kept, content;
    SaveFiles::SetRoot(kept.path);
    const auto file = content.path / "two words.txt";
    content.Write("two words.txt", "one");
    EXPECT_EQ(FileDigests().Of(file), Sha1("one"));

    const auto before = last_write_time(file);
    content.Write("two words.txt", "two");
    last_write_time(file, before);
    EXPECT_EQ(FileDigests().Of(file), Sha1("one")) << "it was read again";
    last_write_time(file, before + std::chrono::seconds(1));
    EXPECT_EQ(FileDigests().Of(file), Sha1("two"));

    remove(file);
    EXPECT_EQ(FileDigests().Of(file), "");
    SaveFiles::Save("digests.txt", "no digests");
    content.Write("two words.txt", "three");
    EXPECT_EQ(FileDigests().Of(file), Sha1("three"));
}

}  // namespace
}  // namespace vobrk
