#include "engine/platform/ZipFile.h"

#include <zip.h>

#include <list>
#include <memory>
#include <stdexcept>

#include "engine/platform/SaveFiles.h"

namespace vobrk {

void SaveZip(const std::string& name, const std::string& folder) {
    auto check = [&](bool isDone) {
        if (!isDone) throw std::runtime_error("can't write " + name);
    };
    constexpr int Smallest = 9;
    const std::filesystem::path path = SaveFiles::PathOf(name);
    std::filesystem::create_directories(path.parent_path());
    std::list<std::string> contents;  // the archive reads them when it is closed
    std::unique_ptr<zip_t, void (*)(zip_t*)> zip(zip_open(path.c_str(), ZIP_CREATE | ZIP_TRUNCATE, nullptr),
                                                 &zip_discard);
    check(zip != nullptr);
    for (const std::string& file : SaveFiles::Files(folder)) {
        const std::string& bytes = contents.emplace_back(SaveFiles::Load(folder + "/" + file).value());
        zip_source_t* source = zip_source_buffer(zip.get(), bytes.data(), bytes.size(), 0);
        const zip_int64_t index = zip_file_add(zip.get(), file.c_str(), source, ZIP_FL_ENC_UTF_8);
        if (index < 0) zip_source_free(source);
        check(index >= 0);
        check(zip_set_file_compression(zip.get(), static_cast<zip_uint64_t>(index), ZIP_CM_DEFLATE,
                                       Smallest) == 0);
    }
    check(zip_close(zip.get()) == 0);
    zip.release();  // closing has freed it
}

}  // namespace vobrk
