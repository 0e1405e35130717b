#pragma once
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>

namespace vobrk {

// An empty folder for one test, gone when that ends. Its name is its own, so that several
// runs can go on side by side.
class TestFolder {
public:
    TestFolder() {
        static int count = 0;
        std::string name = "vobrk-test-" + std::to_string(getpid()) + "-" + std::to_string(++count);
        path = std::filesystem::temp_directory_path() / name;
        std::filesystem::create_directories(path);
    }
    ~TestFolder() { std::filesystem::remove_all(path); }
    TestFolder(const TestFolder&) = delete;

    void Write(const std::string& name, const std::string& text) const {
        std::filesystem::create_directories((path / name).parent_path());
        std::ofstream(path / name) << text;
    }

    std::filesystem::path path;
};

}  // namespace vobrk
