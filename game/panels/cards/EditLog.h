#pragma once

namespace vobrk {

// Tells the channel of the first decks that a new player finishes.
void ReportDeckEdit();

// Whether the guide has led a new player from the first draw to a deck: told once.
void ExpectDeckEdit();
void ReportExpectedDeckEdit();

}  // namespace vobrk
