#pragma once

namespace vobrk {

// How a player takes part. The numbers stand in the room's properties.
enum class PlayerConnection {
    Normal,
    Offline,
    OfflineHandUp,  // away so long that the AI plays for them
    KickOut,
    HandUp,  // lets the AI play
    AI,      // a computer player
};

}  // namespace vobrk
