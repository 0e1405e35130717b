#include "game/core/ReplayRecord.h"

#include "engine/base/FP.h"

namespace vobrk {

bool& ReplayRecord::IsDeepLoadRecord = FP::rawText;

}  // namespace vobrk
