#pragma once

namespace vobrk {

// Beside the town's gate, with the first star of an account. It is only there while that is due.
void PrepareStarChest();

}  // namespace vobrk
