#include "game/view/characters/PlayerFace.h"

#include "engine/ui/Widget.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Skins.h"
#include "game/core/TextUtils.h"
#include "game/ui/goods/HeadIconUtil.h"

namespace vobrk {

void ShowPlayerFace(Widget& image, const PropertyHolder& player) {
    const PropertyConfigRow* shape = player.curCalculatePropertyRow;
    const size_t size = player.isLocalPlayer() ? 0 : 1;  // the list has a large icon, then a small one
    if (shape && shape->HeadIcon.size() > size) return image.SetSprite(shape->HeadIcon[size]);
    const auto* scene = CustomLockvaneManager::instance();
    const SkinConfigRow* skin = scene ? scene->GetPlayerSkin(player.owner->id) : nullptr;
    std::string hero;
    int number = 0;
    if (skin) Utils::GetBaseStrAndLevel(skin->ID, hero, number);
    HeadIconUtil::SetHeadIcon(image, player.propertyConfig(), number);
}

}  // namespace vobrk
