#pragma once
#include "engine/base/LvVector2.h"
#include "engine/base/Vector2.h"

namespace vobrk::LockvaneExtensions {

// Into the simulation: only for values from the scene's file or the player's controls.
inline LvVector2 ToLvVector2(Vector2 vector) { return {FP::FromFloat(vector.x), FP::FromFloat(vector.y)}; }

// Out of the simulation, for the view.
inline Vector2 ToVector2(LvVector2 vector) { return {vector.x.AsFloat(), vector.y.AsFloat()}; }

}  // namespace vobrk::LockvaneExtensions
