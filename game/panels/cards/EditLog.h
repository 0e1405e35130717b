#pragma once

namespace vobrk {

// Tells the channel of the first decks that a new player finishes.
void ReportDeckEdit();

}  // namespace vobrk
