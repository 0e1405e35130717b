#include "game/panels/heroes/Presets.h"

#include <algorithm>

#include "game/account/Send.h"
#include "game/account/UserDataManager.h"
#include "game/config/tables/Talents.h"
#include "game/protocol/messages/CardMessages.h"
#include "game/protocol/messages/PetMessages.h"
#include "game/protocol/messages/RoleMessages.h"

namespace vobrk::Presets {

namespace {

MyPetData Pet(auto isMeant) {
    auto pet = std::ranges::find_if(User().petDataArray, isMeant);
    return pet == User().petDataArray.end() ? MyPetData() : *pet;
}

void SetDeck(PlayerData& preset, int page) {
    const auto& pages = User().newCardPackageData.newCardPageDataList;
    preset.cardPageIndex = page;
    if (page >= 0 && page < std::ssize(pages)) preset.MyCardData = pages[static_cast<size_t>(page)];
}

}  // namespace

std::optional<PlayerData> Find(const S2C_ShortcutUseData& preset) {
    const MyRoleData* role = User().GetRole(std::string(preset.roleName));
    if (!role) return {};
    PlayerData found;
    found.Index = preset.index;
    found.RoleData = MyRoleData(role->ToRoleData());
    found.TalentPageIndex = preset.tanlentPageindex;
    found.MyPetdData =
        Pet([&](const MyPetData& one) { return !preset.petName.empty() && one.petid == preset.petName; });
    SetDeck(found, preset.cardPageindex);
    return found;
}

PlayerData WornBy(const MyRoleData& role) {
    PlayerData worn;
    worn.RoleData = MyRoleData(role.ToRoleData());
    const auto& pages = worn.RoleData.myTalentPageDataList;
    worn.TalentPageIndex = static_cast<int>(
        std::ranges::find_if(pages, [](auto& page) { return page->isWear; }) - pages.begin());
    worn.MyPetdData = Pet([](const MyPetData& one) { return one.iswear; });
    SetDeck(worn, User().newCardPackageData.GetCurWearingPage());
    return worn;
}

void Use(const PlayerData& preset) {
    if (preset.cardPageIndex >= 0 &&
        preset.cardPageIndex < std::ssize(User().newCardPackageData.newCardPageDataList)) {
        C2S_WearCardPage deck;
        deck.index = preset.cardPageIndex;
        Send(deck);
    }
    if (!preset.MyPetdData.petid.empty()) {
        C2S_UsePet pet;
        pet.petId = preset.MyPetdData.petid;
        pet.iswear = true;
        Send(pet);
    }
    Play(preset);
}

void Play(const PlayerData& preset) {
    const auto& pages = preset.RoleData.myTalentPageDataList;
    if (preset.TalentPageIndex < std::ssize(pages)) {  // a hero without learned talents has no pages
        C2S_WearTalenPage talents;
        talents.role = preset.RoleData.role;
        talents.talentPageId = pages[static_cast<size_t>(preset.TalentPageIndex)]->row->ID;
        Send(talents);
    }
    if (Town::IsHere()) {
        Town::Instance().AppleRecreateCharacter(preset);
    } else {
        User().userChooseHero = std::string(preset.RoleData.role);
    }
}

}  // namespace vobrk::Presets
