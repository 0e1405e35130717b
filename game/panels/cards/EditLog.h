#pragma once

namespace vobrk {

// Reports the first decks that a new player finishes to the channel.
void ReportDeckEdit();

}  // namespace vobrk
