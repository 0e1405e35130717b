#pragma once
#include <vector>

#include "game/config/TableClass.h"

namespace vobrk {

// Every table class there is.
class ConfigMap {
public:
    // In a fixed order: the digest of all tables, which servers compare, follows it.
    static const std::vector<TableClass>& list();
    static const TableClass* Find(std::string_view name);
};

}  // namespace vobrk
