#pragma once

namespace vobrk {

// Makes everything that the game needs from its start on; what stands already is left alone. False when the
// content can't be read.
bool Initialise();

}  // namespace vobrk
