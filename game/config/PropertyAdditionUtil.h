#pragma once
#include <vector>

#include "game/config/tables/Properties.h"
#include "game/config/tables/SkillHolders.h"

namespace vobrk {

// Copies rows and adds what talents, pets and the like give, in that order.
class PropertyAdditionUtil {
public:
    using Additions = std::vector<const PropertyAdditionConfig::Row*>;

    static PropertyConfig::Row CreateNewRow(const PropertyConfig::Row& row, const Additions& additions);
    static void SetSkillContainerConfigList(std::vector<SkillContainerConfig::Row>& rows,
                                            const Additions& additions);
};

}  // namespace vobrk
