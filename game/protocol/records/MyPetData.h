#pragma once
#include <string_view>
#include <vector>

#include "game/protocol/messages/PetMessages.h"

namespace vobrk {

struct PetConfigRow;

// A pet of a player, with its table row.
class MyPetData : public S2C_PetData {
public:
    MyPetData() = default;  // no pet
    // With an id that this client doesn't know: no pet, and a line in the log.
    explicit MyPetData(const S2C_PetData& data);
    explicit MyPetData(const PetConfigRow* row);  // one that the player doesn't own

    // All pets there are, in the order of their table, whether owned or not.
    static std::vector<MyPetData> GetPetDataArray(const std::vector<S2C_PetData>& owned);

    const PetConfigRow* row = nullptr;

    // For another pet than this one: -1, none and false.
    int GetLevel(std::string_view ID) const { return petid == ID ? petlevel : -1; }
    int GetStarLevel(std::string_view ID) const { return petid == ID ? petstarlevel : -1; }
    Ints GetPetGemArray(std::string_view ID) const { return petid == ID ? petgemarray : Ints(); }
    bool GetIsWear(std::string_view ID) const { return petid == ID && iswear; }
};

}  // namespace vobrk
