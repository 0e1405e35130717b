#include "engine/platform/FileDigests.h"

#include <sys/stat.h>

#include <sstream>

#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/ReadFile.h"
#include "engine/base/Text.h"
#include "engine/platform/SaveFiles.h"

namespace vobrk {

namespace {

constexpr const char* keptIn = "digests.txt";

}  // namespace

FileDigests::FileDigests() {
    Contained(keptIn, [this] {
        std::istringstream lines(SaveFiles::Load(keptIn).value_or(""));
        Known known;
        for (std::string file; lines >> known.digest >> known.size >> known.changed;) {
            if (std::getline(lines.ignore(), file)) files[file] = known;
        }
    });
}

FileDigests::~FileDigests() {
    if (!isNew) return;
    Contained(keptIn, [this] {
        std::string text;
        for (auto& [file, known] : files) {
            if (known.digest.empty() || (!known.isThere && !std::filesystem::exists(file))) continue;
            text += Text("{0} {1} {2} {3}\n", known.digest, known.size, known.changed, file);
        }
        SaveFiles::Save(keptIn, text);
    });
}

std::string FileDigests::Of(const std::filesystem::path& file) {
    struct stat now {};
    if (stat(file.c_str(), &now) != 0) return "";
    const int64_t changed = now.st_mtim.tv_sec * 1'000'000'000 + now.st_mtim.tv_nsec;
    Known& known = files[file.string()];
    if (known.digest.empty() || known.size != now.st_size || known.changed != changed) {
        const auto bytes = ReadFile(file);
        known = {bytes ? Sha1(*bytes) : "", now.st_size, changed};
        isNew = true;
    }
    known.isThere = true;
    return known.digest;
}

}  // namespace vobrk
