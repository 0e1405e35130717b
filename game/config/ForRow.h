#pragma once
#include <stdexcept>

#include "engine/base/Text.h"

namespace vobrk {

// Runs `work`. If it throws, the error also names this row.
template <class Work>
void ForRow(std::string_view table, std::string_view key, Work&& work) {
    try {
        work();
    } catch (const std::exception& error) {
        throw std::runtime_error(Text("{0} {1}: {2}", table, key, error.what()));
    }
}

}  // namespace vobrk
