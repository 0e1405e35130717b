#pragma once
#include <filesystem>
#include <stdexcept>

#include "engine/assets/AssetPackage.h"
#include "engine/platform/SaveFiles.h"
#include "engine/ui/Ui.h"
#include "engine/view/parts/Stage.h"
#include "game/start/Initialise.h"
#include "tests/TestFolder.h"

namespace vobrk {

// The whole game around a battle. Its screen has this size, but nobody sees it.
class SeenGame {
public:
    SeenGame(int width, int height) {
        SaveFiles::SetRoot(folder.path);
        Stage::Open(Screen::InMemory(width, height));
        Ui::Open();
        const auto program = std::filesystem::read_symlink("/proc/self/exe");
        AssetPackage::Default().Clear();
        AssetPackage::Default().AddFolder("content");
        AssetPackage::Default().AddFolder(program.parent_path() / "content");  // the atlases
        AssetPackage::Default().AddFolder("tests/battle/content");
        if (!Initialise()) throw std::runtime_error("the game can't start");
    }

private:
    TestFolder folder;
};

}  // namespace vobrk
