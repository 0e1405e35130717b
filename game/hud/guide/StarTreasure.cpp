// The first chest with a star.
#include "engine/base/Kinds.h"
#include "engine/world/World.h"
#include "game/hud/guide/GuideNotification.h"

namespace vobrk {

namespace {

SceneObject* Chest() {
    for (Component* part : World::FindComponents<Component>()) {
        if (Kinds<Component>::NameOf(*part) == "StarTreasureRenderController") return part->Owner();
    }
    return nullptr;
}

Routine StarCoroutine(GuideNotification& guide, std::vector<int>) {
    co_await guide.UntilFree();
    co_await Seconds(0.5);
    SceneObject* chest = Chest();
    if (!chest) co_return;
    guide.ShowClickMask();
    guide.FollowPlayer();
    guide.heightLightObjList = {chest};
    co_await guide.ShowHeightLightCoroutine(0, "星星宝箱中获得的星星可以升级角色哦");
}

const GuideScript script(GuideScript::StarTreasure, &StarCoroutine);

}  // namespace

}  // namespace vobrk
