#pragma once

namespace vobrk {

class Widget;

// Lets Enter and Escape press these buttons of a dialog, if a finger could press them too. Either may be
// null.
void AnswerByKeys(const Widget* enter, const Widget* escape);

bool PressFor(const Widget& button);  // for a key; false if a finger couldn't press it now

}  // namespace vobrk
