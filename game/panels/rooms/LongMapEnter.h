#pragma once

namespace vobrk {

// The room's master leads everybody into its long run, as the entry panel's button does.
void EnterLongMap();

}  // namespace vobrk
