#pragma once

namespace vobrk {

// Makes everything that the game needs from its start on; what exists already is left alone. False if the
// content can't be read.
bool Initialise();

}  // namespace vobrk
