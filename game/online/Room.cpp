#include "game/online/Room.h"

#include <utility>

#include "engine/base/Log.h"
#include "game/online/QuillonNetwork.h"

namespace vobrk {

void Room::SetIsOpen(bool isOpen) {
    if (this != QuillonNetwork::room()) return Log::Warning("Can't set open when not in that room.");
    if (std::exchange(openField, isOpen) == isOpen) return;
    QuillonNetwork::networkingPeer->OpSetPropertiesOfRoom({{GamePropertyKey::IsOpen, isOpen}});
}

void Room::SetIsVisible(bool isVisible) {
    if (this != QuillonNetwork::room()) return Log::Warning("Can't set visible when not in that room.");
    if (std::exchange(visibleField, isVisible) == isVisible) return;
    QuillonNetwork::networkingPeer->OpSetPropertiesOfRoom({{GamePropertyKey::IsVisible, isVisible}});
}

void Room::TakeProperties(const Hashtable& changed) {
    if (auto* isOpen = changed.Find<bool>(GamePropertyKey::IsOpen)) openField = *isOpen;
    if (auto* isVisible = changed.Find<bool>(GamePropertyKey::IsVisible)) visibleField = *isVisible;
    if (auto* maxPlayers = changed.Find<uint8_t>(GamePropertyKey::MaxPlayers)) MaxPlayers = *maxPlayers;
    for (auto& [key, value] : changed) {
        if (key.code < 0) CustomProperties[key] = value;
    }
}

}  // namespace vobrk
