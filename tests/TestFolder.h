#pragma once
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace vobrk {

// An empty folder for one test, gone when that ends.
class TestFolder {
public:
    TestFolder();
    ~TestFolder();
    TestFolder(const TestFolder&) = delete;

    void Write(const std::string& name, const std::string& text) const;

    std::filesystem::path path;
};

}  // namespace vobrk
