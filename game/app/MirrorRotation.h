#pragma once
#include <vector>

#include "engine/world/SceneObject.h"

namespace vobrk::Utils {

// Turns an object to this angle in the world. When it then points to the left, its
// pictures are mirrored, or they would stand on their heads: those of the given
// objects, or of all sprites below it.
void SetTransformRotationZAndAutoSetChildMirrorRotation(float rotationZ, SceneObject* targetTra,
                                                        const std::vector<SceneObject*>& rotateTraArray);
void SetTransformRotationZAndAutoSetChildMirrorRotation(float rotationZ, SceneObject* targetTra);

}  // namespace vobrk::Utils
