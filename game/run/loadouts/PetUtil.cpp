#include "game/run/loadouts/PetUtil.h"

#include "game/config/tables/Pets.h"

namespace vobrk {

PropertyConfig::Row PetUtil::GetPropertyRow(const PropertyConfig::Row& row, bool isPet,
                                            const MyPetData& petData,
                                            PropertyAdditionUtil::Additions& additions) {
    additions.clear();
    auto* pet = PetAdditionConfig::Instance->Get(petData.petid + std::to_string(petData.petlevel));
    auto* addition =
        PropertyAdditionConfig::Instance->TryGet(isPet ? pet->PetAddition : pet->PropertyAddition);
    if (addition) additions.push_back(addition);
    return PropertyAdditionUtil::CreateNewRow(row, additions);
}

}  // namespace vobrk
