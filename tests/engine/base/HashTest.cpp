/*
 * Compares Sha1 and Md5, as lowercase hexadecimal text, with known digests of inputs from empty up
 * to 80 bytes.
 */
#include "engine/base/Hash.h"

#include <gtest/gtest.h>

using namespace vobrk;

namespace {

TEST(HashTest, GivesTheKnownDigests) {
    const std::string digits =
        "12345678901234567890123456789012345678901234567890123456789012345678901234567890";
    // Both hashes work on blocks of 64 bytes and append one marker byte and an 8-byte length. 55
    // bytes just fit, as 55 + 1 + 8 = 64. 56 bytes need a second block, and 64 fill one block and
    // leave the padding a block of its own.
    struct {
        std::string bytes, sha1, md5;
    } cases[] = {
        {"", "da39a3ee5e6b4b0d3255bfef95601890afd80709", "d41d8cd98f00b204e9800998ecf8427e"},
        {"abc", "a9993e364706816aba3e25717850c26c9cd0d89d", "900150983cd24fb0d6963f7d28e17f72"},
        {digits, "50abf5706a150990a08b2c5ea40fa0e585554732", "57edf4a22be3c955ac49da2e2107b67a"},
        // The lengths around which the padding needs another block.
        {std::string(55, 'a'), "c1c8bbdc22796e28c0e15163d20899b65621d65a",
         "ef1772b6dff9a122358552954ad0df65"},
        {std::string(56, 'a'), "c2db330f6083854c99d4b5bfb6e8f29f201be699",
         "3b0c8ac703f828b04c6c197006d17218"},
        {std::string(64, 'a'), "0098ba824b5c16427bd7a1122a5a442a25ec644d",
         "014842d480b571495a4a0363793f7367"},
    };
    for (const auto& one : cases) {
        EXPECT_EQ(Sha1(one.bytes), one.sha1) << one.bytes;
        EXPECT_EQ(Md5(one.bytes), one.md5) << one.bytes;
    }
}

}  // namespace
