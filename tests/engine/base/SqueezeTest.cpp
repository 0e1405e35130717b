/*
 * Checks that Unsqueeze restores what Squeeze packed, and that damaged input ends in a
 * runtime_error or in a result within the size limit.
 */
#include "engine/base/Squeeze.h"

#include <gtest/gtest.h>

#include <random>

using namespace vobrk;

namespace {

using Bytes = std::vector<uint8_t>;

TEST(SqueezeTest, GivesBackWhatItWasGiven) {
    std::mt19937 random(3);
    for (int round = 0; round < 2000; round++) {
        Bytes bytes(random() % 300);
        const int kinds = 1 + random() % 256, period = 1 + random() % 60;
        for (size_t i = 0; i < bytes.size(); i++) {
            // The first period bytes have nothing to repeat. Later ones mostly copy the byte one
            // period back, which gives the packer matches at varying distances.
            const bool isNew = i < static_cast<size_t>(period) || random() % 10 == 0;
            bytes[i] = isNew ? static_cast<uint8_t>(random() % kinds) : bytes[i - period];
        }
        const Bytes squeezed = Squeeze(bytes);
        ASSERT_EQ(Unsqueeze(squeezed, bytes.size()), bytes);
        // Input that does not shrink may grow by at most four bytes.
        ASSERT_LE(squeezed.size(), bytes.size() + 4);
    }
    EXPECT_LT(Squeeze(Bytes(10000, 7)).size(), 12u);
}

TEST(SqueezeTest, RefusesWhatIsSomethingElse) {
    std::mt19937 random(4);
    const Bytes good = Squeeze(Bytes(500, 7));
    EXPECT_THROW(Unsqueeze(good, 499), std::runtime_error);
    for (int round = 0; round < 20000; round++) {
        // Odd rounds damage a valid packing, even rounds a short run of zeros, which may be empty.
        Bytes bytes = round % 2 ? good : Bytes(random() % 40);
        for (int i = 0; i < 3 && !bytes.empty(); i++)
            bytes[random() % bytes.size()] = static_cast<uint8_t>(random());
        // Damage may still leave something readable, so success is allowed too. An exception of
        // another type fails the test.
        try {
            EXPECT_LE(Unsqueeze(bytes, 1000).size(), 1000u);
        } catch (const std::runtime_error&) {
        }
    }
}

}  // namespace
