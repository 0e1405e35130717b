#pragma once

namespace vobrk::Endings {

// How a run has ended, as its result says.
enum Ending { AllDied, Passed, LeftEarly };

}  // namespace vobrk::Endings
