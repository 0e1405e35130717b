/*
 * Compares PriorityQueue2 with a sorted vector while adding and removing are mixed, and pins the
 * order in which equal items leave.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <random>

#include "engine/base/PriorityQueue2.h"

using namespace vobrk;

namespace {

struct Item {
    int key;
    int number;
};
// Comparing instead of subtracting cannot overflow. The number is ignored, so items with the same
// key are equal.
int ByKey(const Item& a, const Item& b) { return (a.key > b.key) - (a.key < b.key); }

}  // namespace

TEST(PriorityQueue2, GivesItemsInOrderWhileOthersAreAdded) {
    std::mt19937 random(1);
    PriorityQueue2<Item, int (*)(const Item&, const Item&)> queue(ByKey, 1);
    std::vector<int> expected;
    for (int i = 0; i < 2000; i++) {
        int key = static_cast<int>(random() % 500);
        queue.Enqueue({key, i});
        expected.insert(std::upper_bound(expected.begin(), expected.end(), key), key);
        // 667 of the 2000 items leave during the loop, so the queue grows while it is being
        // emptied.
        if (i % 3 == 0) {
            ASSERT_EQ(queue.Dequeue().key, expected.front());
            expected.erase(expected.begin());
        }
    }
    for (int key : expected) ASSERT_EQ(queue.Dequeue().key, key);
    EXPECT_EQ(queue.Count(), 0);
    EXPECT_THROW(queue.Dequeue(), std::out_of_range);
    EXPECT_THROW(queue.Peek(), std::out_of_range);
}

TEST(PriorityQueue2, EqualItemsLeaveInItsOwnFixedOrder) {
    PriorityQueue2<Item, int (*)(const Item&, const Item&)> queue(ByKey, 4);
    for (int i = 0; i < 5; i++) queue.Enqueue({0, i});
    std::vector<int> order;
    while (queue.Count() > 0) order.push_back(queue.Dequeue().number);
    // This order arises when the last item takes the freed first place and equals never swap:
    // after 0 leaves, 4 moves up, then 3, 2 and 1.
    EXPECT_EQ(order, (std::vector<int>{0, 4, 3, 2, 1}));
}
