#pragma once
#include "game/protocol/Message.h"
#include "game/protocol/messages/BalanceMessages.h"
#include "game/protocol/messages/BoxMessages.h"

// Pets and their sigils.
namespace vobrk {

#define S2C_PetData_FIELDS(FIELD) \
    FIELD(String, petid)          \
    FIELD(int, petlevel)          \
    FIELD(int, petstarlevel)      \
    FIELD(Ints, petgemarray)      \
    FIELD(bool, iswear)
MESSAGE(S2C_PetData, 272)

#define C2S_UsePet_FIELDS(FIELD) FIELD(String, uid) FIELD(String, petId) FIELD(bool, iswear)
MESSAGE(C2S_UsePet, 273)

#define S2C_UsePet_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)       \
    FIELD(String, dgMessage)     \
    FIELD(std::vector<S2C_PetData>, petDataArray)
MESSAGE(S2C_UsePet, 274)

#define C2S_UnlockPet_FIELDS(FIELD) FIELD(String, uid) FIELD(String, petId)
MESSAGE(C2S_UnlockPet, 275)

#define S2C_UnlockPet_FIELDS(FIELD)               \
    FIELD(int16_t, rtCode)                        \
    FIELD(String, dgMessage)                      \
    FIELD(String, petId)                          \
    FIELD(std::vector<S2C_PetData>, petDataArray) \
    FIELD(MoneyData, moneyData)
MESSAGE(S2C_UnlockPet, 276)

#define C2S_UpgradePet_FIELDS(FIELD) FIELD(String, uid) FIELD(String, petId) FIELD(int, type)
MESSAGE(C2S_UpgradePet, 277)

#define S2C_UpgradePet_FIELDS(FIELD)              \
    FIELD(int16_t, rtCode)                        \
    FIELD(String, petId)                          \
    FIELD(int, type)                              \
    FIELD(std::vector<S2C_PetData>, petDataArray) \
    FIELD(MoneyData, moneyData)                   \
    FIELD(std::vector<MaterialData>, materialData)
MESSAGE(S2C_UpgradePet, 278)

#define C2S_EquipPetSigil_FIELDS(FIELD) \
    FIELD(String, uid)                  \
    FIELD(String, petId)                \
    FIELD(int, sigilId)                 \
    FIELD(int, index)                   \
    FIELD(int, type)
MESSAGE(C2S_EquipPetSigil, 279)

#define S2C_EquipPetSigil_FIELDS(FIELD)           \
    FIELD(int16_t, rtCode)                        \
    FIELD(String, petId)                          \
    FIELD(int, type)                              \
    FIELD(std::vector<S2C_PetData>, petDataArray) \
    FIELD(std::vector<MaterialData>, materialData)
MESSAGE(S2C_EquipPetSigil, 280)

#define C2S_ForgePetSigil_FIELDS(FIELD) \
    FIELD(String, uid)                  \
    FIELD(Ints, sigilIdArray)           \
    FIELD(Ints, sigilNumArray)
MESSAGE(C2S_ForgePetSigil, 281)

#define S2C_ForgePetSigil_FIELDS(FIELD) FIELD(int16_t, rtCode) FIELD(std::vector<MaterialData>, materialData)
MESSAGE(S2C_ForgePetSigil, 282)

#define S2C_CondensedTime_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)              \
    FIELD(int64_t, magicTime)           \
    FIELD(int64_t, advancedTime)
MESSAGE(S2C_CondensedTime, 284)

#define C2S_ExtractSigil_FIELDS(FIELD) \
    FIELD(String, uid)                 \
    FIELD(int, extractType)            \
    FIELD(int, type)                   \
    FIELD(int, num)
MESSAGE(C2S_ExtractSigil, 285)

#define S2C_ExtractSigil_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)             \
    FIELD(S2C_OpenBox, boxdata)        \
    FIELD(int64_t, magicTime)          \
    FIELD(int64_t, advancedTime)
MESSAGE(S2C_ExtractSigil, 286)

#define C2S_ExchangeCardOrSigil_FIELDS(FIELD) \
    FIELD(String, uid)                        \
    FIELD(int, Type)                          \
    FIELD(String, id)                         \
    FIELD(int, costType)                      \
    FIELD(int, costNum)
MESSAGE(C2S_ExchangeCardOrSigil, 317)

#define S2C_ExchangeCardOrSigil_FIELDS(FIELD) \
    FIELD(int16_t, rtCode)                    \
    FIELD(String, dgMessage)                  \
    FIELD(S2C_OpenBox, itemData)              \
    FIELD(int, costType)                      \
    FIELD(int, costNum)
MESSAGE(S2C_ExchangeCardOrSigil, 318)

}  // namespace vobrk
