#include "game/app/SpriteManager.h"

#include <map>

#include "engine/base/Kept.h"
#include "engine/base/Log.h"
#include "engine/view/Sheet.h"
#include "engine/view/SpriteAtlas.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

namespace {

using Sprites = std::map<std::string, SpriteManager::SpritePtr, std::less<>>;

struct SceneState {
    Sprites sceneSprite;
    std::map<std::string, std::shared_ptr<SpriteAtlas>, std::less<>> sceneSpriteAtlasDic;
};
Kept<Sprites> commonSprite{Lifetime::Process};
Kept<SceneState> scene{Lifetime::Scene};

}  // namespace

SpriteManager::SpritePtr SpriteManager::LoadSpriteForce(std::string_view spritePath) {
    if (spritePath.empty()) return LoadWhiteBG();
    for (const Sprites* known : {&*commonSprite, &scene->sceneSprite}) {
        auto place = known->find(spritePath);
        if (place != known->end()) return place->second;
    }

    size_t slash = spritePath.find('/');
    SpritePtr sprite;
    if (auto atlas = AddAtlasEasy(spritePath.substr(0, slash)); atlas && slash != spritePath.npos) {
        std::string_view name = spritePath.substr(slash + 1);
        sprite = atlas->GetSprite(name.substr(0, name.find('/')));
    }
    if (!sprite) {
        if (spritePath.find("_clone") != spritePath.npos) {
            Log::Error("不存在克隆图片{0}", spritePath);
            return nullptr;
        }
        Log::Warning("{0}不存在全局图集或者场景图集中", spritePath);  // usual where pictures aren't installed
        sprite = SpriteAtlas::Find(spritePath);
    }
    scene->sceneSprite.emplace(spritePath, sprite);
    return sprite;
}

SpriteManager::SpritePtr SpriteManager::LoadWhiteBG() {
    if (auto atlas = AddAtlasEasy("CommonUI")) {
        if (auto sprite = atlas->GetSprite("white_bg")) return sprite;
    }
    Log::Error("CommonUI/white_bg不存在");
    auto white = std::make_shared<Sprite>();
    white->name = "white_bg";
    white->size = {1, 1};
    white->sheet = std::make_shared<Sheet>(Picture(1, 1, {255, 255, 255, 255}));
    white->onSheet = {0, 0, 1, 1};
    return white;
}

void SpriteManager::AddSprite(const SpriteAtlas& atlas, bool keepCache) {
    Sprites& known = keepCache ? *commonSprite : scene->sceneSprite;
    for (auto& [name, sprite] : atlas.Sprites())
        known.emplace(Text("{0}/{1}", atlas.name, name), atlas.GetSprite(name));
}

std::shared_ptr<SpriteAtlas> SpriteManager::AddAtlasEasy(std::string_view atlasName) {
    auto& atlases = scene->sceneSpriteAtlasDic;
    auto place = atlases.find(atlasName);
    if (place != atlases.end()) return place->second;
    std::string address = Text("^^{0}.spriteatlas", atlasName);
    auto atlas =
        ParceloManager::Instance()->TryLoadSync<SpriteAtlas>(address, UnloadChoice::UnloadWhenSceneChange);
    return atlases.emplace(atlasName, atlas).first->second;
}

}  // namespace vobrk
