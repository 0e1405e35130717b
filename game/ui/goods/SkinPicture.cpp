#include "game/ui/goods/SkinPicture.h"

#include "engine/base/Log.h"
#include "engine/ui/Widget.h"
#include "engine/view/parts/Animator.h"
#include "game/config/tables/Skins.h"
#include "game/core/ParceloManager.h"
#include "game/core/TextUtils.h"

namespace vobrk {

void UIUtils::SetCharacterAnimatorControllerAndSprite(const std::string& skinID, Animator& animator,
                                                      Widget& image) {
    const auto* row = SkinConfig::Instance->TryGet(skinID);
    if (!row) return Log::Error("SkinConfig配置中没有id为{0}的配置", skinID);
    std::string hero;
    int skin;
    Utils::GetBaseStrAndLevel(skinID, hero, skin);
    const std::string number = skin == 0 ? "" : std::to_string(skin);
    std::shared_ptr<AnimatorController> controller;  // without one it stands still
    Contained(skinID, [&] {
        controller = ParceloManager::Instance()->LoadSync<AnimatorController>(
            "^^" + hero + "Skin" + number + "_Controller.controller", UnloadChoice::UnloadWhenSceneChange);
    });
    animator.SetController(controller);
    if (row->PlayerSpritePath.empty()) return;
    image.SetSprite(row->PlayerSpritePath[0]);
    image.SetNativeSize();
}

std::string UIUtils::Portrait(const std::string& hero, int skin) {
    const auto* row = SkinConfig::Instance->TryGet(skin > 0 ? hero + std::to_string(skin) : hero);
    return row && !row->Illustration.empty() ? row->Illustration : "Portraits/" + hero;
}

}  // namespace vobrk
