#pragma once
#include <map>
#include <utility>
#include <vector>

namespace vobrk {

// What becomes of sigils when so many of one as its row says make one of the next, and these again, until
// nothing more can be made. The service does it, and panels show it before.
struct SigilCrafting {
    explicit SigilCrafting(std::map<int, int> sigils);  // counts by id

    std::vector<int> used;                    // in the order of their use, also those made on the way
    std::vector<std::pair<int, int>> change;  // ids and how many more or fewer there are; none of 0
};

}  // namespace vobrk
