#include "game/protocol/records/MyPetData.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/config/tables/Pets.h"

namespace vobrk {

MyPetData::MyPetData(const S2C_PetData& data) {
    row = PetConfig::Instance->TryGet(data.petid);
    if (row) {
        S2C_PetData::operator=(data);
    } else {
        Log::Warning("unknown pet {0}", data.petid);
    }
}

MyPetData::MyPetData(const PetConfig::Row* row) : row(row) {
    petid = row->ID;
    petlevel = petstarlevel = -1;
    petgemarray = {-1, -1, -1, -1, -1};  // locked
}

std::vector<MyPetData> MyPetData::GetPetDataArray(const std::vector<S2C_PetData>& owned) {
    std::vector<MyPetData> pets;
    for (auto& row : PetConfig::Instance->rowList()) {
        auto pet = std::ranges::find_if(owned, [&](auto& one) { return one.petid == row.ID; });
        if (pet != owned.end()) {
            pets.emplace_back(*pet);
        } else {
            pets.emplace_back(&row);
        }
    }
    return pets;
}

}  // namespace vobrk
