#include "game/start/UILogin.h"

#include <cmath>

#include "engine/assets/AssetPackage.h"
#include "engine/platform/Browser.h"
#include "engine/ui/Animate.h"
#include "engine/view/Sprite.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/LogManager.h"
#include "game/config/tables/Settings.h"
#include "game/core/AudioClipManager.h"
#include "game/core/BuildSetting.h"
#include "game/core/TextUtils.h"
#include "game/panels/profile/accounts/EmailNotifications.h"
#include "game/start/LoginManager.h"
#include "game/start/UIEditorLogin.h"
#include "game/ui/PanelClass.h"
#include "game/ui/Toast.h"
#include "game/ui/UIPanelManager.h"
#include "game/ui/UIUtils.h"
#include "game/ui/dialogs/UINotificationUtil.h"
#include "game/ui/dialogs/Warn.h"

namespace vobrk {

namespace {

const PanelClass<UILogin> registered;

// Players play without a channel: everybody is a guest.
bool IsForGuests() { return BuildSetting::Get("LoginAsGuest") == "yes"; }

void Open(const std::string& url) {
    OpenUrl(url, [url] { Warn("无法打开浏览器", url); });
}
void OpenSetting(const char* name) { Open(BaseSettingConfig::Instance->Get(name)->Value2.at(0)); }

}  // namespace

void UILogin::ReadFields(FieldReader& reader) {
    reader.Read("skySpeed", skySpeed);
    reader.Read("moonSpeed", moonSpeed);
    reader.Read("frontCloudSpeed", frontCloudSpeed);
    reader.Read("backCloudSpeed", backCloudSpeed);
    reader.Read("urlOfRecord", urlOfRecord);
}

void UILogin::Awake() {
    BaseUIPanel::Awake();
    versionText->text = "Version:\n" + AssetPackage::Default().version;
    kpsdkBtn->AddClick([this] { OnKpSDKBtnClick(); });
    emailBtn->AddClick([this] { OnEmailBtnClick(); });
    startGameBtn->AddClick([this] { OnStartGameBtnClick(); });
    changeAccountBtn->AddClick([this] { OnChangeAccountBtnClick(); });
    hintBtn->AddClick([this] { OnHintBtnClick(); });
    urlBtn->AddClick([this] { Open(urlOfRecord); });
    sureBtn->AddClick([this] { SetAgreement(!IsAgreeMent); });
    pribacyBtn->AddClick([] { OpenSetting("ProvacyAgreement"); });
    userBtn->AddClick([] { OpenSetting("UserAgreement"); });

    UpdateView();
    SetAgreement(PlayerPrefsManager::GetPlayerPrefs<std::string>(PlayerPrefsKey::IsAgreeMent) == "true");
    TweenPtr pulse = Tween::Sequence(loginText.Object());
    pulse->Append(Animate::Scale(*loginText.Object(), {1.5f, 1.5f}, 0.5f));
    pulse->Append(Animate::Scale(*loginText.Object(), {1, 1}, 0.5f));
    pulse->SetLoops(-1);
}

void UILogin::Start() {
    AudioClipManager::PlayBGM("login", true);
    if (BuildSetting::Get("DeveloperLogin") == "yes") UIPanelManager::ShowPanel<UIEditorLogin>();
}

void UILogin::OnShow() {
    BaseUIPanel::OnShow();
    LogManager::LogEventToServer(20011, {"0", "5", UserDataManager::Instance()->appid_Id});
}

void UILogin::UpdateView() {
    bool isKnown = LoginManager::HaveLastUid();
    if (isKnown || LoginManager::IsChannelReady()) OnSDKInitCallBackSuccess();
    welcomePanelObj.Object()->SetActive(isKnown);
    changeAccountBtn.Object()->SetActive(isKnown);
    loginPanelObj.Object()->SetActive(!isKnown);
    emailBtn->SetActive(IsForGuests());  // a channel has accounts of its own
}

void UILogin::OnSDKInitCallBackSuccess() { shieldingImg.Object()->SetActive(false); }

void UILogin::OnKpSDKLoginFail() {
    kpsdkBtn->text = Utils::GetTranslationSafely("点击登录");
    loadingtext->text.clear();
    OnClick = true;
}

void UILogin::OnChangeLogin() {
    welcomePanelObj.Object()->SetActive(false);
    changeAccountBtn.Object()->SetActive(false);
    loginPanelObj.Object()->SetActive(true);
    OnKpSDKLoginFail();
}

void UILogin::SetAgreement(bool isAgreed) {
    IsAgreeMent = isAgreed;
    hook.Object()->SetActive(isAgreed);
}

bool UILogin::HasAgreed() const {
    if (!IsAgreeMent) Toast("请同意用户协议及隐私");
    return IsAgreeMent;
}

// Only one login at a time.
bool UILogin::MayLogin() { return HasAgreed() && std::exchange(OnClick, false); }

void UILogin::OnKpSDKBtnClick() {
    if (!MayLogin()) return;
    PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::IsAgreeMent, "true");
    kpsdkBtn->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("Loading", 0);
    IsForGuests() ? LoginManager::Instance()->VisitorLogin() : SDKController::SDKManager->Login();
}

void UILogin::OnEmailBtnClick() {
    if (!HasAgreed() || !OnClick) return;
    PlayerPrefsManager::SavePlayerPrefs<std::string>(PlayerPrefsKey::IsAgreeMent, "true");
    UIPanelManager::ShowPanel<EmailLoginNotification>();
}

void UILogin::OnStartGameBtnClick() {
    if (!MayLogin()) return;
    loadingtext->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("Loading", 0);
    IsForGuests() ? LoginManager::Instance()->AutoLoginLastUid() : SDKController::SDKManager->Login();
}

void UILogin::OnChangeAccountBtnClick() {
    SDKController::SDKManager->OnLogout();
    OnChangeLogin();
}

void UILogin::OnHintBtnClick() {
    UINotificationUtil::ShowWarningNotification(
        UIUtils::FastGetBaseTxLocalizeConfigLocalize("AgeTip", 0),
        UIUtils::FastGetBaseTxLocalizeConfigLocalize("AgeTipContent", 0));
}

void UILogin::Update() {
    auto delta = static_cast<float>(World::Time().delta);
    float& sky = skyBGImg->anchoredPosition.x;
    sky = std::fmod(sky - skySpeed * delta, skyBGImg->sprite->size.x);
    Drift(*moonImg, moonSpeed * delta, false);
    for (Image* cloud : {frontCloudImg_1.Get(), frontCloudImg_2.Get()})
        Drift(*cloud, frontCloudSpeed * delta, true);
    for (Image* cloud : {backCloudImg_1.Get(), backCloudImg_2.Get()})
        Drift(*cloud, backCloudSpeed * delta, true);
}

// Out of the screen on the left, then in again on the right; a pair keeps its distance.
void UILogin::Drift(Widget& image, float way, bool isPaired) const {
    float width = image.Size().x, half = std::floor(GetComponent<Widget>()->Size().x / 2);
    float& x = image.anchoredPosition.x;
    x -= way;
    if (x <= -half - width) x = isPaired ? 3 * width - half : width + half;
}

}  // namespace vobrk
