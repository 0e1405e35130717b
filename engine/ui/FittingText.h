#pragma once
#include <string>

#include "engine/view/TextLayout.h"

namespace vobrk {

// Letters shrink so far before a text is broken in another way than it should.
constexpr float SmallestLetters = 16;

bool BreaksWords(const std::string& text, const TextStyle& style);

// Smaller where a word is wider than its line. Those of a button, whose edge they must not touch, stand on
// one line if they can.
TextStyle FittingStyle(const std::string& text, TextStyle style, bool isButton);

}  // namespace vobrk
