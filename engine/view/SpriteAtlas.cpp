#include "engine/view/SpriteAtlas.h"

#include <algorithm>
#include <map>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"
#include "engine/view/Sheet.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadAtlas(const AssetInfo& info, std::string bytes) {
    Json json = Json::Parse(bytes, info.file.filename().string());
    const Json* sheet = json.Find("sheet");
    return std::make_shared<SpriteAtlas>(
        info.file.stem().string(), json,
        sheet ? AssetPackage::Default().Load<Sheet>(sheet->Text()) : nullptr);
}
const AssetReader atlases{".spriteatlas", ReadAtlas};

// An atlas that a scene has asked for stays until the scene ends.
Kept<std::map<std::string, std::shared_ptr<SpriteAtlas>>> inUse{Lifetime::Scene};

float Number(const Json& list, size_t index) {
    if (index >= list.Items().size()) list.Fail("too few numbers");
    return static_cast<float>(list.Items()[index].Number());
}

std::shared_ptr<Sprite> ReadSprite(const Json& json, const std::shared_ptr<Sheet>& sheet) {
    auto sprite = std::make_shared<Sprite>();
    sprite->name = json["name"].Text();
    sprite->size = {Number(json["size"], 0), Number(json["size"], 1)};
    sprite->pivot = {Number(json["pivot"], 0), Number(json["pivot"], 1)};
    sprite->pixelsPerUnit = static_cast<float>(json["pixelsPerUnit"].Number());
    if (const Json* border = json.Find("border")) {
        sprite->border = {Number(*border, 0), Number(*border, 1), Number(*border, 2), Number(*border, 3)};
    }
    if (const Json* place = json.Find("onSheet")) {
        if (!sheet) place->Fail("the atlas names no sheet");
        sprite->sheet = sheet;
        sprite->onSheet = {Number(*place, 0), Number(*place, 1), Number(*place, 2), Number(*place, 3)};
        sprite->trimmed = {Number(json["trimmed"], 0), Number(json["trimmed"], 1)};
        if (json.Find("opaque")) sheet->AddOpaque(sprite->onSheet);
    }
    return sprite;
}

}  // namespace

SpriteAtlas::SpriteAtlas(std::string name, const Json& json, std::shared_ptr<Sheet> sheet)
    : name(std::move(name)) {
    if (sheet) sheet->hasEdges = true;
    if (sheet && json.Find("nearest")) sheet->isNearest = json["nearest"].Bool();
    for (const Json& one : json["sprites"].Items()) sprites.push_back(ReadSprite(one, sheet));
    std::sort(sprites.begin(), sprites.end(), [](auto& a, auto& b) { return a->name < b->name; });
}

std::shared_ptr<Sprite> SpriteAtlas::GetSprite(std::string_view name) const {
    auto place = std::lower_bound(sprites.begin(), sprites.end(), name,
                                  [](auto& sprite, std::string_view name) { return sprite->name < name; });
    return place != sprites.end() && (*place)->name == name ? *place : nullptr;
}

std::shared_ptr<const Sprite> SpriteAtlas::Find(std::string_view path) {
    size_t slash = path.find('/');
    bool hasAtlas = slash != path.npos;
    std::string address = "^^" + std::string(path.substr(0, hasAtlas ? slash : 0)) + ".spriteatlas";
    std::string_view name = hasAtlas ? path.substr(slash + 1) : path;
    if (AssetPackage::Default().ContainsLocation(address)) {
        auto& atlas = (*inUse)[address];
        if (!atlas) atlas = AssetPackage::Default().Load<SpriteAtlas>(address);
        if (auto sprite = atlas->GetSprite(name)) return sprite;
    }
    auto missing = std::make_shared<Sprite>();
    missing->name = name;
    return missing;
}

}  // namespace vobrk
