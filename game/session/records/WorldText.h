#pragma once
#include <string>

namespace vobrk {

// The simulation as it is now, a line for each object and a word for each field. Of two clients in the same
// tick the texts are the same; where their worlds differ, a comparison of the lines shows what and in which
// field. Fixed-point numbers stand as they are stored, since a last bit may be all that differs.
std::string WorldText();

}  // namespace vobrk
