#include "game/panels/pets/PetFace.h"

#include <algorithm>

#include "game/account/UserDataManager.h"
#include "game/config/tables/Pets.h"
#include "game/core/TextUtils.h"

namespace vobrk {

MyPetData FindPet(const std::string& id) {
    const auto& pets = UserDataManager::Instance()->petDataArray;
    const auto pet = std::ranges::find(pets, id, &MyPetData::petid);
    return pet == pets.end() ? MyPetData() : *pet;
}

void PetFace::Show(const MyPetData& pet) {
    iconImg->SetSprite(pet.row->HeadPath);
    nameTxt->text = pet.row->Translate(pet.row->Name_TxLocalize);
    typeTxt->text = pet.row->Translate(pet.row->TypeName_TxLocalize);
    classTxt->SetActive(pet.petstarlevel >= 0);
    classTxt->text = StarText(pet.petstarlevel);
}

std::string StarText(int stars) { return std::to_string(stars) + Utils::GetTranslationSafely("阶"); }

}  // namespace vobrk
