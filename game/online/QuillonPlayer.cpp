#include "game/online/QuillonPlayer.h"

#include "engine/base/Log.h"
#include "game/core/ReplayRecord.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

int QuillonPlayer::ID() const { return ReplayRecord::IsAlone() ? 1 : actorID; }

bool QuillonPlayer::IsMasterClient() const { return QuillonNetwork::networkingPeer->mMasterClientId == ID(); }

void QuillonPlayer::SetNickName(const std::string& name) {
    if (!IsLocal) return Log::Error("Error: Cannot change the name of a remote player!");
    if (name.empty() || name == nameField) return;
    nameField = name;
    if (QuillonNetwork::inRoom()) {
        QuillonNetwork::networkingPeer->OpSetPropertiesOfLocalPlayer({{ActorProperties::PlayerName, name}});
    }
}

}  // namespace vobrk
