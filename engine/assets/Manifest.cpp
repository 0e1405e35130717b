#include "engine/assets/Manifest.h"

#include <algorithm>
#include <charconv>
#include <stdexcept>

#include "engine/base/Text.h"

namespace fs = std::filesystem;

namespace vobrk {

namespace {

std::string_view TakeUpTo(char end, std::string_view& text) {
    size_t length = std::min(text.find(end), text.size());
    std::string_view taken = text.substr(0, length);
    text.remove_prefix(std::min(length + 1, text.size()));
    return taken;
}

// Versions become part of file names too.
bool IsPlain(std::string_view version) {
    return !version.empty() && std::ranges::all_of(version, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '.' ||
               c == '-';
    });
}

bool StaysInside(std::string_view name) {
    if (name.empty() || name.front() == '/' || name.find_first_of("\\:") != name.npos) return false;
    while (!name.empty()) {
        std::string_view part = TakeUpTo('/', name);
        if (part.empty() || part == "." || part == "..") return false;
    }
    return true;
}

}  // namespace

Manifest Manifest::Parse(std::string_view text) {
    Manifest manifest;
    manifest.version = TakeUpTo('\n', text);
    if (!IsPlain(manifest.version)) throw std::runtime_error("not a manifest");
    while (!text.empty()) {
        std::string_view line = TakeUpTo('\n', text);
        File file;
        file.digest = TakeUpTo(' ', line);
        std::string_view size = TakeUpTo(' ', line);
        file.name = line;
        auto [end, error] = std::from_chars(size.data(), size.data() + size.size(), file.size);
        bool isWhole = error == std::errc() && end == size.data() + size.size() && file.size >= 0;
        bool isDigest = file.digest.size() == 40 &&
                        file.digest.find_first_not_of("0123456789abcdef") == std::string::npos;
        if (!isWhole || !isDigest || !StaysInside(line)) {
            throw std::runtime_error(Text("the manifest names {0}", file.name));
        }
        manifest.files.push_back(std::move(file));
    }
    return manifest;
}

std::string Manifest::ToText() const {
    std::string text = version + "\n";
    for (const File& file : files) text += Text("{0} {1} {2}\n", file.digest, file.size, file.name);
    return text;
}

Manifest Manifest::Of(const fs::path& root, std::string version,
                      const std::function<std::string(const fs::path&)>& digestOf) {
    Manifest manifest{std::move(version), {}};
    for (auto& entry : fs::recursive_directory_iterator(root)) {
        if (!entry.is_regular_file()) continue;
        const std::string digest = digestOf(entry.path());
        if (digest.empty()) continue;
        manifest.files.push_back({digest, static_cast<int64_t>(entry.file_size()),
                                  entry.path().lexically_relative(root).generic_string()});
    }
    std::ranges::sort(manifest.files, {}, &File::name);
    return manifest;
}

}  // namespace vobrk
