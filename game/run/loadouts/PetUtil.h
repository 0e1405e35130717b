#pragma once
#include "game/config/PropertyAdditionUtil.h"
#include "game/protocol/records/MyPetData.h"

namespace vobrk {

class PetUtil {
public:
    // The row with what the pet gives itself, or its master. `additions` becomes what was added.
    static PropertyConfig::Row GetPropertyRow(const PropertyConfig::Row& row, bool isPet,
                                              const MyPetData& petData,
                                              PropertyAdditionUtil::Additions& additions);
};

}  // namespace vobrk
