#include "game/panels/looks/LookItem.h"

#include "engine/base/Log.h"
#include "engine/view/parts/Animator.h"
#include "game/config/tables/Skins.h"
#include "game/core/ParceloManager.h"

namespace vobrk {

const S2C_LimitedInfoData* FindLimited(GoodsType type, const std::string& id) {
    const auto& all = UserDataManager::Instance()->limitedInfo;
    const auto found = std::ranges::find_if(
        all, [&](auto& one) { return one.type == static_cast<int>(type) && one.id == id; });
    return found == all.end() ? nullptr : &*found;
}

void LookItem::ShowOwned(bool isOwned) {
    constexpr float pale = 0.5f;
    lockImg->SetActive(!isOwned);
    for (Widget* one : {static_cast<Widget*>(effectImg.Get()), static_cast<Widget*>(rarityBgImg.Get())})
        one->color.a = isOwned ? 1 : pale;
    nameTxt->textColor.a = isOwned ? 1 : 0.7f;
}

void LookItem::ShowLimit(const S2C_LimitedInfoData* limited) {
    limitTime->SetActive(limited != nullptr);
    limited ? limitTime->SetEnd(limited->limitedTime) : limitTime->Stop();
}

void PlayAnew(Widget& image, const std::string& controller) {
    auto* animator = image.GetComponent<Animator>();
    if (!animator) return;
    std::shared_ptr<AnimatorController> wanted;  // without one it stands still
    Contained(controller, [&] {
        if (controller.empty()) return;
        wanted = ParceloManager::Instance()->LoadSync<AnimatorController>(
            controller, UnloadChoice::UnloadWhenSceneChange);
    });
    animator->SetController(nullptr);
    animator->SetController(wanted);
}

void ShowWalking(Widget& image, const MyRoleData& role) {
    const std::string hero = role.role, number = role.curSkin == 0 ? "" : std::to_string(role.curSkin);
    const auto* skin = SkinConfig::Instance->TryGet(hero + number);
    image.SetSprite(skin && !skin->PlayerSpritePath.empty() ? skin->PlayerSpritePath[0]
                                                            : "PlayerCharacter/" + hero + "_0");
    PlayAnew(image, "^^" + hero + "Skin" + number + "_Controller.controller");
}

}  // namespace vobrk
