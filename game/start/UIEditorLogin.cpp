#include "game/start/UIEditorLogin.h"

#include "engine/assets/AssetPackage.h"
#include "game/account/connection/ISDK.h"
#include "game/battle/players/CustomLockvaneManager.h"
#include "game/lockstep/LvPhysics2D.h"
#include "game/start/LoginManager.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

const PanelClass<UIEditorLogin> registered;

void Bind(Toggle& toggle, bool& flag) {
    toggle.SetIsOnWithoutNotify(flag);
    toggle.onValueChanged.Add(Listener<bool>([&flag](bool isOn) { flag = isOn; }));
}

}  // namespace

void UIEditorLogin::Awake() {
    BaseUIPanel::Awake();
    versionText->text = "Version:" + AssetPackage::Default().version;
    auto choose = [this] {
        if (LoginManager* login = LoginManager::Instance()) login->nextScene = nextSceneDropdown->text;
    };
    nextSceneDropdown->onValueChanged.Add(Listener<int>([choose](int) { choose(); }));
    After(0.01, choose);
    visitorLoginBtn->AddClick([] { LoginManager::Instance()->VisitorLogin(); });
    emailLoginBtn->AddClick([] { UIPanelManager::ShowPanel("EmailLoginNotification"); });
    autoLoginBtn->SetActive(LoginManager::HaveLastUid());
    autoLoginBtn->AddClick([] { LoginManager::Instance()->AutoLoginLastUid(); });
    mySDKBtn->AddClick([] { SDKController::SDKManager->Login(); });
    Bind(*isLockvaneMultiThreadToggle, LvPhysics2D::IsLockvaneAsync);
    Bind(*isSingleMode, CustomLockvaneManager::IsSingleMode);
}

}  // namespace vobrk
