#include "engine/view/SpriteAtlas.h"

#include <map>

#include "engine/assets/AssetPackage.h"
#include "engine/base/Kept.h"
#include "engine/view/Sheet.h"

namespace vobrk {

namespace {

std::shared_ptr<Asset> ReadAtlas(const AssetInfo& info) {
    const Json json = Json::Parse(info.Bytes(), info.file.filename().string());
    const Json* pictures = json.Find("pictures");
    const AssetInfo* file = pictures ? AssetPackage::Default().Find(pictures->Text()) : nullptr;
    if (pictures && !file) pictures->Fail("no file " + pictures->Text());
    return std::make_shared<SpriteAtlas>(info.file.stem().string(), json,
                                         file ? file->Source().string() : "");
}
const AssetReader atlases{".spriteatlas", ReadAtlas};

// An atlas that a scene has asked for stays until the scene ends.
Kept<std::map<std::string, std::shared_ptr<SpriteAtlas>>> inUse{Lifetime::Scene};

float Number(const Json& list, size_t index) {
    if (index >= list.Items().size()) list.Fail("too few numbers");
    return static_cast<float>(list.Items()[index].Number());
}

void ReadSprite(const Json& json, Sprite& sprite) {
    sprite.name = json["name"].Text();
    sprite.size = {Number(json["size"], 0), Number(json["size"], 1)};
    sprite.pivot = {Number(json["pivot"], 0), Number(json["pivot"], 1)};
    sprite.pixelsPerUnit = static_cast<float>(json["pixelsPerUnit"].Number());
    if (const Json* border = json.Find("border")) {
        sprite.border = {Number(*border, 0), Number(*border, 1), Number(*border, 2), Number(*border, 3)};
    }
}

}  // namespace

SpriteAtlas::SpriteAtlas(std::string name, const Json& json, const std::string& pictures)
    : name(std::move(name)) {
    std::map<int64_t, std::shared_ptr<Sheet>> sheets;  // by where they begin: several sprites may show one
    for (const Json& one : json["sprites"].Items()) {
        Sprite& sprite = sprites[one["name"].Text()];
        ReadSprite(one, sprite);
        const Json* picture = one.Find("picture");
        if (!picture) continue;
        const int64_t from = (*picture)["from"].Whole();
        auto& sheet = sheets[from];
        const Vector2 size{Number((*picture)["size"], 0), Number((*picture)["size"], 1)};
        if (!sheet) {
            sheet = std::make_shared<Sheet>(sprite.name,
                                            Sheet::Place{pictures, static_cast<uintmax_t>(from),
                                                         static_cast<uintmax_t>((*picture)["to"].Whole())},
                                            static_cast<int>(size.x) + 2, static_cast<int>(size.y) + 2);
            sheet->isNearest = json.Find("nearest") && json["nearest"].Bool();
            sheet->hasEdges = true;
        }
        sprite.sheet = sheet;
        sprite.onSheet = {1, 1, size.x, size.y};
        sprite.trimmed = {Number((*picture)["trimmed"], 0), Number((*picture)["trimmed"], 1)};
        auto areaOf = [&](const Json& part) {
            return Rect{sprite.onSheet.x + Number(part, 0), sprite.onSheet.y + Number(part, 1),
                        Number(part, 2), Number(part, 3)};
        };
        if (const Json* opaque = picture->Find("opaque")) sheet->AddOpaque(areaOf(*opaque));
        if (const Json* list = picture->Find("parts")) {
            for (const Json& part : list->Items()) sprite.parts.push_back(areaOf(part));
        }
    }
}

std::shared_ptr<const Sprite> SpriteAtlas::GetSprite(std::string_view name) const {
    auto place = sprites.find(name);
    if (place == sprites.end()) return nullptr;
    return {shared_from_this(), &place->second};
}

std::shared_ptr<const Sprite> SpriteAtlas::TryFind(std::string_view path) {
    const size_t slash = path.find('/');
    if (slash == path.npos) return nullptr;
    const std::string address = "^^" + std::string(path.substr(0, slash)) + ".spriteatlas";
    if (!AssetPackage::Default().ContainsLocation(address)) return nullptr;
    auto& atlas = (*inUse)[address];
    if (!atlas) atlas = AssetPackage::Default().Load<SpriteAtlas>(address);
    return atlas->GetSprite(path.substr(slash + 1));
}

std::shared_ptr<const Sprite> SpriteAtlas::Find(std::string_view path) {
    if (auto sprite = TryFind(path)) return sprite;
    auto missing = std::make_shared<Sprite>();
    missing->name = path.substr(path.find('/') + 1);  // all of it without an atlas
    return missing;
}

}  // namespace vobrk
