/*
 * Checks that the shared object pool hands out returned objects in reverse order, makes new ones
 * when it has none left, and empties containers without giving up their memory.
 */
#include "game/core/SafeCSObjectPoolManager.h"

#include <gtest/gtest.h>

#include <map>

using namespace vobrk;

namespace {

struct Record {
    int value = 0;
};

TEST(SafeCSObjectPoolManagerTest, GivesTheLastReturnedFirst) {
    std::vector<std::unique_ptr<Record>> records;
    for (int i = 0; i < 3; i++) records.push_back(std::make_unique<Record>(i));
    SafeCSObjectPoolManager::ReturnList(records);
    EXPECT_TRUE(records.empty());
    // The records went in as 0, 1, 2 and come out as 2, 1, 0. The fourth request finds the pool
    // empty and gets a new record, whose value is 0.
    for (int expected : {2, 1, 0, 0}) EXPECT_EQ(SafeCSObjectPoolManager::Get<Record>()->value, expected);
}

TEST(SafeCSObjectPoolManagerTest, EmptiesListsAndMapsButKeepsTheirMemory) {
    auto list = std::make_unique<std::vector<int>>(100, 7);
    auto* address = list.get();
    SafeCSObjectPoolManager::Return(std::move(list));
    list = SafeCSObjectPoolManager::Get<std::vector<int>>();
    // The same address proves that the list was reused and not replaced by a new one.
    EXPECT_EQ(list.get(), address);
    EXPECT_TRUE(list->empty());
    EXPECT_GE(list->capacity(), 100u);

    SafeCSObjectPoolManager::Return(std::make_unique<std::map<int, int>>(std::map<int, int>{{1, 2}}));
    EXPECT_TRUE((SafeCSObjectPoolManager::Get<std::map<int, int>>()->empty()));
}

}  // namespace
