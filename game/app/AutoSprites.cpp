#include "game/app/AutoSprites.h"

#include "engine/base/Kinds.h"
#include "engine/view/Sheet.h"
#include "engine/view/SpriteAtlas.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/app/SpriteManager.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<AutoChangeImageSprite> flipBook;
const Kinds<Component>::Of<AutoLoadAtlas> atlas;
const Kinds<Component>::Of<AutoLoadBigPicture> bigPicture;
}  // namespace

void AutoChangeImageSprite::ReadFields(FieldReader& reader) {
    std::vector<std::string> paths;
    if (reader.Read("sprites", paths)) spriteList.clear();
    for (auto& path : paths) spriteList.push_back(SpriteAtlas::Find(path));
    reader.Read("timeEachSprite", timeEachSprite);
}

void AutoChangeImageSprite::OnEnable() {
    curIndex = 0;
    ShowNext();
}

void AutoChangeImageSprite::Update() {
    if (World::Time().sinceSceneLoaded >= nextChangeTime) ShowNext();
}

void AutoChangeImageSprite::ShowNext() {
    Widget* image = GetComponent<Widget>();
    if (!image || spriteList.empty()) return;
    image->SetSprite(spriteList[curIndex]);
    curIndex = (curIndex + 1) % spriteList.size();
    nextChangeTime = World::Time().sinceSceneLoaded + timeEachSprite;
}

void AutoLoadAtlas::ReadFields(FieldReader& reader) {
    reader.Read("atlasPath", atlasPath);
    reader.Read("keepCache", keepCache);
}

void AutoLoadAtlas::Awake() {
    for (size_t i = 0; i < atlasPath.size(); i++) {
        bool keep = i < keepCache.size() && keepCache[i];
        auto choice = keep ? UnloadChoice::NeverUnLoad : UnloadChoice::UnloadWhenSceneChange;
        auto loaded = ParceloManager::Instance()->LoadSync<SpriteAtlas>(atlasPath[i], choice);
        if (loaded) SpriteManager::AddSprite(*loaded, keep);
    }
}

void AutoLoadBigPicture::ReadFields(FieldReader& reader) { reader.Read("loadPath", loadPath); }

void AutoLoadBigPicture::OnEnable() {
    Widget* rawImage = GetComponent<Widget>();
    auto sheet = ParceloManager::Instance()->LoadSync<Sheet>(loadPath, UnloadChoice::UnloadImmediately);
    if (!rawImage || !sheet) return;
    auto sprite = std::make_shared<Sprite>();
    sprite->name = loadPath;
    sprite->size = {static_cast<float>(sheet->Width()), static_cast<float>(sheet->Height())};
    sprite->onSheet = {0, 0, sprite->size.x, sprite->size.y};
    sprite->sheet = sheet;
    rawImage->SetSprite(sprite);
}

void AutoLoadBigPicture::OnDisable() {
    if (Widget* rawImage = GetComponent<Widget>()) rawImage->sprite = nullptr;
}

}  // namespace vobrk
