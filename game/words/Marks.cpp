#include "game/words/Marks.h"

namespace vobrk {

std::string WithoutMarks(std::string_view text) {
    std::string plain;
    for (char letter : text) letter == '<' ? plain += "＜" : plain += letter;
    return plain;
}

}  // namespace vobrk
