#pragma once
#include <vector>

#include "engine/view/Screen.h"

namespace vobrk {

// These functions change the quads in `vertices` from `first` on.

// Leaves out a share of their pixels, in grains of two by two. The same grains for the same picture.
void Crumble(std::vector<Vertex>& vertices, size_t first, const Sheet& sheet, float share);

// Keeps only the sector around the origin of `place` from one angle counter-clockwise to the other, in
// degrees.
void CutSector(std::vector<Vertex>& vertices, size_t first, const Affine& place, float from, float to);

// Cuts a box on the screen out of them. Works only for quads that are upright, with upright pictures.
void CutOut(std::vector<Vertex>& vertices, size_t first, const Rect& box);

}  // namespace vobrk
