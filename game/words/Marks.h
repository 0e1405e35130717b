#pragma once
#include <string>
#include <string_view>

namespace vobrk {

// What a player has written, for labels that read marks like <color=red>: it can't hold any.
std::string WithoutMarks(std::string_view text);

}  // namespace vobrk
