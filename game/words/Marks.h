#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// A player's text for labels that read marks like <color=red>: any marks in it become plain text.
std::string WithoutMarks(std::string_view text);

}  // namespace vobrk
