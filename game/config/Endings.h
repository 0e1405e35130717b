#pragma once

namespace vobrk::Endings {

// How a run ended, as its result reports it.
enum Ending { AllDied, Passed, LeftEarly };

}  // namespace vobrk::Endings
