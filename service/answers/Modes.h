#pragma once
#include "service/kit/Periods.h"

namespace vobrk {

// The number of a mode's period: the rows of its table take turns.
template <class Table>
int RowNow(int64_t now, Periods::Period period) {
    const auto rows = Table::Instance->rowList();
    return rows.empty() ? 0 : rows[static_cast<size_t>(Periods::Of(period, now)) % rows.size()].ID;
}

}  // namespace vobrk
