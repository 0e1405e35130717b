// pack_art LIST FOLDER [--stand-ins]: fills the folder with the atlas and the sounds that a list of
// content/art names, or with what stands in for them where their packages are missing. The build runs it, and
// again when the list or one of its sources changes.
#include <cstdio>
#include <exception>
#include <fstream>

#include "engine/base/ReadFile.h"
#include "tools/art/Packer.h"

using namespace vobrk;

namespace {

Json Read(const std::filesystem::path& path) {
    return Json::Parse(ReadFile(path).value_or(""), path.filename().string());
}

}  // namespace

int main(int count, char** arguments) try {
    std::filesystem::path list = arguments[1], folder = arguments[2];
    std::filesystem::path sources = list.parent_path() / "sources.json";
    std::string name = list.stem().string();
    std::filesystem::remove_all(folder);  // with what an earlier list named
    Packer packer(name, folder, count > 3 && arguments[3] == std::string("--stand-ins"));
    packer.Pack(ArtList(Read(list), ArtSources(Read(sources), list.parent_path())));
    if (packer.Missing() > 0)
        std::printf("%s: %d pictures or sounds aren't installed\n", name.c_str(), packer.Missing());

    std::filesystem::path atlas = folder / (name + ".spriteatlas");
    std::ofstream dependencies(atlas.string() + ".d");
    dependencies << atlas.string() << ": " << list.string();
    for (auto& file : packer.Used()) dependencies << " \\\n " << file.string();
    dependencies << "\n";
    return 0;
} catch (const std::exception& error) {
    std::fprintf(stderr, "error: %s\n", error.what());
    return 1;
}
