#pragma once
#include <map>
#include <utility>
#include <vector>

namespace vobrk {

// Merges sigils: several of one kind make one of the next kind, and so on until nothing more can be made. The
// service does it, and panels show the result before.
struct SigilCrafting {
    explicit SigilCrafting(std::map<int, int> sigils);  // counts by id

    std::vector<int> used;                    // in the order of use; also contains sigils made on the way
    std::vector<std::pair<int, int>> change;  // ids, and how many more or fewer of each there are; none is 0
};

}  // namespace vobrk
