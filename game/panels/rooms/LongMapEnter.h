#pragma once

namespace vobrk {

// Starts the hunt for everybody in the room, like the entry panel's button. For the room's master.
void EnterLongMap();

}  // namespace vobrk
