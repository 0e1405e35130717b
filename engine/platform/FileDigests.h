#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <string>

namespace vobrk {

// The Sha1 of files. One that has been read keeps it, also for the next start of the game, for as long as its
// length and the time of its last change stay: to read the whole content anew would take longer than all
// else.
class FileDigests {
public:
    FileDigests();
    ~FileDigests();
    FileDigests(const FileDigests&) = delete;

    std::string Of(const std::filesystem::path& file);  // empty when it can't be read

private:
    struct Known {
        std::string digest;
        int64_t size = 0;
        int64_t changed = 0;
        bool isThere = false;  // we have looked
    };
    std::map<std::string, Known> files;
    bool isNew = false;  // there is something to keep
};

}  // namespace vobrk
