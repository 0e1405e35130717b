#include <iostream>

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Localisation.h"
#include "engine/base/Log.h"
#include "engine/base/ReadFile.h"
#include "engine/base/Text.h"
#include "game/config/CheckTables.h"
#include "game/config/ConfigMap.h"

using namespace vobrk;

namespace {

class Folder : public ILoadConfig {
public:
    explicit Folder(std::string path) : path(std::move(path)) {}

    std::string LoadConfig(std::string_view configName) override {
        auto text = ReadFile(Text("{0}/{1}.txt", path, configName));
        if (!text) throw std::runtime_error(Text("{0}.txt is missing", configName));
        return *text;
    }

private:
    std::string path;
};

}  // namespace

// Checks the texts of all design tables in a folder, among the content around it, and prints what is wrong
// with them.
int main(int argc, char** argv) {
    std::string path = argc > 1 ? argv[1] : "content/tables";
    Folder folder(path);
    AssetPackage& content = AssetPackage::Default();
    content.AddFolder(std::filesystem::weakly_canonical(path).parent_path());
    Localisation::SetLanguage("English");  // a term may be its own Chinese words
    // A faulty file of texts is only logged.
    bool isWhole = true;
    Log::AddHook([&](Log::Level level, const std::string&) { isWhole &= level != Log::Level::Error; });
    auto problems = CheckTables(folder, &content);
    for (auto& file : std::filesystem::directory_iterator(path)) {
        if (!ConfigMap::Find(file.path().stem().string()))
            problems.push_back(file.path().filename().string() + ": no table of ConfigMap.cpp reads it");
    }
    for (const std::string& problem : problems) std::cout << path << '/' << problem << '\n';
    return problems.empty() && isWhole ? 0 : 1;
}
