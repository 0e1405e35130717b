#pragma once
#include <optional>

#include "game/account/Town.h"
#include "game/protocol/messages/LoadoutMessages.h"

// A hero with a page of talents, a deck and a pet, as players keep and use them together.
namespace vobrk::Presets {

// What the account has of it; none for a hero that it doesn't know.
std::optional<PlayerData> Find(const S2C_ShortcutUseData& preset);
PlayerData WornBy(const MyRoleData& role);

// Asks for all of it to be worn, and becomes that hero.
void Use(const PlayerData& preset);
void Play(const PlayerData& preset);  // with the deck and the pet that are worn

}  // namespace vobrk::Presets
