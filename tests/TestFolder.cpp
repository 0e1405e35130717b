#include "tests/TestFolder.h"

#include <cstdlib>
#include <stdexcept>

namespace vobrk {

TestFolder::TestFolder() {
    std::string name = std::filesystem::temp_directory_path() / "vobrk-test-XXXXXX";
    if (!mkdtemp(name.data())) throw std::runtime_error("no folder " + name);
    path = name;
}

TestFolder::~TestFolder() { std::filesystem::remove_all(path); }

void TestFolder::Write(const std::string& name, const std::string& text) const {
    std::filesystem::create_directories((path / name).parent_path());
    std::ofstream(path / name) << text;
}

}  // namespace vobrk
