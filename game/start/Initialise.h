#pragma once

namespace vobrk {

// Makes everything that the game needs from its start on.
void Initialise();

}  // namespace vobrk
