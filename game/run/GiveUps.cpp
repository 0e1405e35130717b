#include "game/run/GiveUps.h"

#include <algorithm>

#include "game/online/QuillonNetwork.h"

namespace vobrk {

namespace {

constexpr const char* key = "HasGivenUp";

}  // namespace

void GiveUps::Tell() {
    if (QuillonNetwork::inRoom()) QuillonNetwork::networkingPeer->OpSetPropertiesOfLocalPlayer({{key, true}});
}

bool GiveUps::Has(int playerId) {
    return std::ranges::any_of(QuillonNetwork::playerList(), [playerId](const QuillonPlayer* player) {
        return player->ID() == playerId && player->CustomProperties.Get(key, false);
    });
}

}  // namespace vobrk
