#pragma once
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "game/config/TableClass.h"

namespace vobrk {

using Cells = std::map<std::string_view, std::string>;  // by column

// Loads a table whose rows have these cells. All other cells are empty.
template <class T>
void LoadRows(const std::vector<Cells>& rows) {
    std::string text;
    for (const Cells& cells : rows) {
        if (!text.empty()) text += "\n";
        for (auto& column : TableClass::Of<T>().columns) {
            if (column.offset > 0) text += "$";
            if (auto cell = cells.find(column.name); cell != cells.end()) text += cell->second;
        }
    }
    T::LoadInstance(text);
}

}  // namespace vobrk
