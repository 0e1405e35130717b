#pragma once
#include <vector>

#include "game/config/TableClass.h"

namespace vobrk {

// Lists every table class.
class ConfigMap {
public:
    // The order must not change: the digest of all tables, which servers compare, depends on it.
    static const std::vector<TableClass>& list();
    static const TableClass* Find(std::string_view name);
};

}  // namespace vobrk
