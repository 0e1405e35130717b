#include "tests/TestFolder.h"

namespace vobrk {

TestFolder::TestFolder() {
    static int count = 0;
    std::string name = "vobrk-test-" + std::to_string(getpid()) + "-" + std::to_string(++count);
    path = std::filesystem::temp_directory_path() / name;
    std::filesystem::create_directories(path);
}

TestFolder::~TestFolder() { std::filesystem::remove_all(path); }

void TestFolder::Write(const std::string& name, const std::string& text) const {
    std::filesystem::create_directories((path / name).parent_path());
    std::ofstream(path / name) << text;
}

}  // namespace vobrk
