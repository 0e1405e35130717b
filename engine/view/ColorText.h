#pragma once
#include <optional>
#include <string_view>

#include "engine/view/Shapes.h"

namespace vobrk {

class FieldReader;

// "#RRGGBB", "#RRGGBBAA" or a name like "red".
std::optional<Color> ColorFromText(std::string_view text);

// The same as a field of a template.
void ReadColor(FieldReader& reader, std::string_view name, Color& color);

}  // namespace vobrk
