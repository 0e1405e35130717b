#pragma once

namespace vobrk {

// How a player takes part. The room's properties contain these numbers.
enum class PlayerConnection {
    Normal,
    Offline,
    OfflineHandUp,  // away so long that the AI plays for them
    KickOut,
    HandUp,  // has let the AI take over
    AI,      // a computer player
};

}  // namespace vobrk
