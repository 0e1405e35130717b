#pragma once
#include <vector>

#include "engine/view/Screen.h"

namespace vobrk {

// They change the quads that stand in `vertices` from `first` on.

// Leaves out a share of their pixels, in grains of two by two. The same grains for the same picture.
void Crumble(std::vector<Vertex>& vertices, size_t first, const Sheet& sheet, float share);

// Keeps what lies around the origin of `place` from one angle counter-clockwise to the other, in degrees.
void CutSector(std::vector<Vertex>& vertices, size_t first, const Affine& place, float from, float to);

// Leaves out what lies in a box on the screen. Only of quads that are upright, as their pictures are.
void CutOut(std::vector<Vertex>& vertices, size_t first, const Rect& box);

}  // namespace vobrk
