#pragma once
#include "engine/ui/Elements.h"
#include "game/protocol/records/MyPetData.h"

namespace vobrk {

// The account's pet with this id. Panels keep only the id, since each answer replaces all pets. If the
// account has no such pet, the result has no row.
MyPetData FindPet(const std::string& id);

// Shows the pet that a panel is about: head, name, type and stars.
struct PetFace : Elements {
    EL(Image, iconImg);
    EL(Label, nameTxt);
    EL(Label, typeTxt);
    EL(Label, classTxt);

    void Show(const MyPetData& pet);
};

std::string StarText(int stars);  // "3阶"

}  // namespace vobrk
