#pragma once

namespace vobrk {

class BaseUIPanel;

// For what nobody has asked for, as it is shown: whoever is busy with something else presses on before they
// see it.
void HearOnlyLater(BaseUIPanel& panel);

}  // namespace vobrk
