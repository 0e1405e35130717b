#include "game/ui/goods/HeadIconUtil.h"

#include "engine/ui/Widget.h"
#include "engine/view/SpriteAtlas.h"
#include "game/config/Heroes.h"
#include "game/config/tables/Profile.h"
#include "game/core/TextUtils.h"

namespace vobrk {

// A skin without a face of its own shows its hero's.
std::string HeadIconUtil::GetHeadIconPath(const std::string& characterName, int skinId) {
    std::string hero;
    int form;  // "Scat2" is Scat in another shape
    Utils::GetBaseStrAndLevel(characterName, hero, form);
    if (!Heroes::characterNameIndexDic.contains(hero)) return "";
    const std::string face = "Heads/" + hero, ofSkin = face + std::to_string(skinId);
    return skinId != 0 && SpriteAtlas::TryFind(ofSkin) ? ofSkin : face;
}

void HeadIconUtil::SetHeadIcon(Widget& image, const std::string& characterName, int skinId) {
    const std::string path = GetHeadIconPath(characterName, skinId);
    path.empty() ? Log::Info("不存在角色头像：{0}", characterName) : image.SetSprite(path);
}

void UIUtils::SetPlayerHeadFrameNew(Widget& frameImg, const std::string& frameId) {
    if (const auto* row = PlayerHeadFrameConfig::Instance->TryGet(frameId))
        frameImg.SetSprite(row->SpritePath);
}

}  // namespace vobrk
