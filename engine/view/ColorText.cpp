#include "engine/view/ColorText.h"

#include <charconv>

#include "engine/world/FieldReader.h"

namespace vobrk {

std::optional<Color> ColorFromText(std::string_view text) {
    static const std::pair<std::string_view, Color> names[] = {
        {"red", {1, 0, 0}},        {"green", {0, 0.5f, 0}},     {"blue", {0, 0, 1}},
        {"white", {1, 1, 1}},      {"black", {0, 0, 0}},        {"yellow", {1, 1, 0}},
        {"cyan", {0, 1, 1}},       {"lime", {0, 1, 0}},         {"grey", {0.5f, 0.5f, 0.5f}},
        {"orange", {1, 0.65f, 0}}, {"purple", {0.5f, 0, 0.5f}}, {"brown", {0.65f, 0.16f, 0.16f}},
    };
    for (auto& [name, color] : names) {
        if (name == text) return color;
    }
    if ((text.size() != 7 && text.size() != 9) || text[0] != '#') return std::nullopt;
    uint32_t value = 0;
    const char* end = text.data() + text.size();
    if (std::from_chars(text.data() + 1, end, value, 16).ptr != end) return std::nullopt;
    if (text.size() == 7) value = value << 8 | 255;
    return Color{(value >> 24) / 255.0f, (value >> 16 & 255) / 255.0f, (value >> 8 & 255) / 255.0f,
                 (value & 255) / 255.0f};
}

void ReadColor(FieldReader& reader, std::string_view name, Color& color) {
    const Json* json = reader.Find(name);
    if (!json) return;
    auto read = ColorFromText(json->Text());
    if (!read) json->Fail("a colour like \"#2060C0\" expected");
    color = *read;
}

}  // namespace vobrk
