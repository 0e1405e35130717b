#include "game/hud/follow/UIFollowObjManager.h"

#include "engine/ui/Ui.h"
#include "engine/view/parts/Camera.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/core/EventName.h"
#include "game/hud/follow/UIFollowObj.h"
#include "game/ui/PanelClass.h"
#include "game/view/effects/ViewObjects.h"

namespace vobrk {

namespace {
const PanelClass<UIFollowObjManager> registered;
}

void UIFollowObjManager::Awake() {
    BaseUIPanel::Awake();
    AddListener(EventName::GameEvent::OnCharacterCreate, On(this, &UIFollowObjManager::OnCharacterCreate));
    AddListener(EventName::GameEvent::OnCharacterDestroy, On(this, &UIFollowObjManager::OnCharacterDestroy));
}

void UIFollowObjManager::OnCharacterCreate(PropertyHolder* holder) {
    OnCharacterDestroy(holder->index);
    SceneObject* object = ViewObjects::LoadSyncAndInstantiate(
        holder->isPlayer() ? "^^PlayerFollowPlayer.prefab" : "^^PlayerFollow.prefab");
    if (!object) return;
    object->SetParent(Owner(), false);
    auto* follow = object->GetComponent<UIFollowObj>();
    followObjDic[holder->index] = follow;
    follow->Init(*holder);
}

void UIFollowObjManager::OnCharacterDestroy(int holderIndex) {
    auto known = followObjDic.find(holderIndex);
    if (known == followObjDic.end()) return;
    if (UIFollowObj* follow = known->second.Get()) {
        follow->OnCharacterDestroy();
        ViewObjects::ReturnGameObject(follow->Owner());
    }
    followObjDic.erase(known);
}

void UIFollowObjManager::LateUpdate() {
    const Camera* camera = Camera::Main();
    if (!camera) return;
    const Vector2 screen = Ui::ScreenSize();
    const float scale = 1 / Canvas::ScaleFor(screen);
    const Affine toCanvas{{scale, 0}, {0, scale}, screen * (-0.5f * scale)};
    const Affine fromScene = Owner()->Place().Inverse() * toCanvas * camera->ToScreen(screen);
    for (auto& [index, follow] : followObjDic) follow->Follow(fromScene);
}

}  // namespace vobrk
