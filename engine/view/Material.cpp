#include "engine/view/Material.h"

#include "engine/assets/AssetPackage.h"
#include "engine/assets/Json.h"
#include "engine/view/ColorText.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadMaterial(const AssetInfo& info) {
    return std::make_shared<Material>(info.file.stem().string(),
                                      Json::Parse(info.Bytes(), info.file.filename().string()));
}
const AssetReader materials{".material", ReadMaterial};

Color Mix(Color from, Color to, float share) {
    auto mix = [share](float a, float b) { return a + (b - a) * share; };
    return {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), from.a};
}

}  // namespace

float* Shading::Find(std::string_view name) {
    const std::pair<std::string_view, float*> numbers[] = {
        {"grey", &grey},         {"cover", &cover.a},
        {"outline", &outline.a}, {"outlineWidth", &outlineWidth},
        {"dissolve", &dissolve}, {"startAngle", &startAngle},
        {"endAngle", &endAngle},
    };
    for (auto& [known, number] : numbers) {
        if (known == name) return number;
    }
    return nullptr;
}

Color Shading::Of(Color color) const {
    color = color * tint;
    float light = color.r * 0.299f + color.g * 0.587f + color.b * 0.114f;
    return Mix(Mix(color, {light, light, light}, grey), cover, cover.a);
}

Material::Material(std::string name, const Json& json) : name(std::move(name)) {
    for (auto& [key, value] : json.Fields()) {
        Color* color = key == "tint"      ? &tint
                       : key == "cover"   ? &cover
                       : key == "outline" ? &outline
                                          : nullptr;
        if (color) {
            auto read = ColorFromText(value.Text());
            if (!read) value.Fail("a colour like \"#2060C0\" expected");
            *color = *read;
        } else if (key == "glow") {
            isGlowing = value.Bool();
        } else if (float* number = Find(key)) {
            *number = static_cast<float>(value.Number());
        } else {
            value.Fail("unknown key \"" + key + "\"");
        }
    }
}

}  // namespace vobrk
