#pragma once
#include <gtest/gtest.h>

#include "engine/platform/SaveFiles.h"
#include "service/Content.h"
#include "tests/TestFolder.h"
#include "tests/service/Player.h"
#include "tests/service/RestoredTables.h"

namespace vobrk {

// A service with files of its own, whose clock a test leads.
struct OwnService : testing::Test {
    explicit OwnService(int64_t now = 1'700'000'000'000) : now(now) {
        SaveFiles::SetRoot(folder.path);
        LoadContent();
        Start();
    }
    void Start() {
        service.emplace(ServiceSettings{.now = [this] { return now; }});
    }

    TestFolder folder;
    RestoredTables tables;
    int64_t now;
    std::optional<Service> service;
};

}  // namespace vobrk
