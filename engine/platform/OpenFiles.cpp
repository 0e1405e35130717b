#include "engine/platform/OpenFiles.h"

#include <sys/resource.h>

namespace vobrk {

size_t AllowOpenFiles() {
    rlimit files{};
    getrlimit(RLIMIT_NOFILE, &files);
    files.rlim_cur = files.rlim_max;
    setrlimit(RLIMIT_NOFILE, &files);
    return files.rlim_max;
}

}  // namespace vobrk
