#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BoxMessages.h"

// Pets and their sigils.
namespace vobrk {

MESSAGE(S2C_PetData, 272, {
    String petid;
    int petlevel;  // -1: not owned
    int petstarlevel;
    Ints petgemarray;  // sigils by slot; 0 empty, -1 locked
    bool iswear;
});

MESSAGE(C2S_UsePet, 273, {
    String uid, petId;
    bool iswear;
});

MESSAGE(S2C_UsePet, 274, {
    int16_t rtCode;
    String dgMessage;
    std::vector<S2C_PetData> petDataArray;
});

MESSAGE(C2S_UnlockPet, 275, { String uid, petId; });

MESSAGE(S2C_UnlockPet, 276, {
    int16_t rtCode;
    String dgMessage, petId;
    std::vector<S2C_PetData> petDataArray;
    MoneyData moneyData;
});

MESSAGE(C2S_UpgradePet, 277, {
    String uid, petId;
    int type;  // 0 star, 1 level
});

MESSAGE(S2C_UpgradePet, 278, {
    int16_t rtCode;
    String petId;
    int type;
    std::vector<S2C_PetData> petDataArray;
    MoneyData moneyData;
    std::vector<MaterialData> materialData;
});

MESSAGE(C2S_EquipPetSigil, 279, {
    String uid, petId;
    int sigilId;
    int index;  // the slot
    int type;   // 0 puts in, 1 takes out
});

MESSAGE(S2C_EquipPetSigil, 280, {
    int16_t rtCode;
    String petId;
    int type;
    std::vector<S2C_PetData> petDataArray;
    std::vector<MaterialData> materialData;
});

MESSAGE(C2S_ForgePetSigil, 281, {
    String uid;
    Ints sigilIdArray, sigilNumArray;
});

MESSAGE(S2C_ForgePetSigil, 282, {
    int16_t rtCode;
    std::vector<MaterialData> materialData;
});

// Seconds until each kind of extraction is free.
MESSAGE(S2C_CondensedTime, 284, {
    int16_t rtCode;
    int64_t magicTime, advancedTime;
});

MESSAGE(C2S_ExtractSigil, 285, {
    String uid;
    int extractType;  // 0 ordinary, 1 advanced
    int type;
    int num;  // what is paid; 0: free
});

MESSAGE(S2C_ExtractSigil, 286, {
    int16_t rtCode;
    S2C_OpenBox boxdata;
    int64_t magicTime, advancedTime;
});

MESSAGE(C2S_ExchangeCardOrSigil, 317, {
    String uid;
    int Type;  // 0 card, 1 sigil
    String id;
    int costType, costNum;
});

MESSAGE(S2C_ExchangeCardOrSigil, 318, {
    int16_t rtCode;
    String dgMessage;
    S2C_OpenBox itemData;
    int costType, costNum;
});

}  // namespace vobrk
