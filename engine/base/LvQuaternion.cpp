#include "engine/base/LvQuaternion.h"

namespace vobrk {

LvQuaternion LvQuaternion::Euler(FP x, FP y, FP z) {
    const FP yaw = y * FP::Deg2Rad * FP::Half, pitch = x * FP::Deg2Rad * FP::Half;
    const FP roll = z * FP::Deg2Rad * FP::Half;
    const FP sr = FP::Sin(roll), cr = FP::Cos(roll);
    const FP sp = FP::Sin(pitch), cp = FP::Cos(pitch);
    const FP sy = FP::Sin(yaw), cy = FP::Cos(yaw);
    return {cy * sp * cr + sy * cp * sr, sy * cp * cr - cy * sp * sr, cy * cp * sr - sy * sp * cr,
            cy * cp * cr + sy * sp * sr};
}

}  // namespace vobrk
