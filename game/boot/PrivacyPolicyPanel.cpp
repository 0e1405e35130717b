#include "game/boot/PrivacyPolicyPanel.h"

#include "engine/base/Kinds.h"
#include "engine/platform/Browser.h"
#include "engine/platform/SettingsStore.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/FieldReader.h"
#include "engine/world/World.h"
#include "game/boot/DriverConfirmNotification.h"
#include "game/core/TextUtils.h"
#include "game/ui/HearOnlyLater.h"
#include "game/ui/dialogs/AnswerByKeys.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<PrivacyPolicyPanel> registered;
constexpr const char* agreeKey = "IsAgree";
}  // namespace

void PrivacyPolicyPanel::ReadFields(FieldReader& reader) { reader.Read("webHost", webHost); }

void PrivacyPolicyPanel::Awake() {
    instance = this;
    BindElements(Owner());
    serverBtn->AddClick([this] { OnServeBtnClick(); });
    policyBtn->AddClick([this] { OnPolicyBtnClick(); });
    agreeBtn->AddClick([this] { OnAgreeBtnClick(); });
    cancelBtn->AddClick([this] { OnCancelBtnClick(); });
    isAgree = SettingsStore::Default().Get<std::string>(agreeKey, "") == "True";
    if (isAgree) GetComponent<Notification>()->startHidden = true;
}

// Enter agrees, but only after a moment: a key press that arrives as the window opens was meant for another
// one. To decline, and leave the game, players must press the button.
void PrivacyPolicyPanel::Update() {
    if (World::Time().steadyTime > secondsToSee) AnswerByKeys(agreeBtn.Get(), nullptr);
}

void PrivacyPolicyPanel::OnServeBtnClick() { OpenPage("/user_agreement.html"); }
void PrivacyPolicyPanel::OnPolicyBtnClick() { OpenPage("/privacy_policy.html"); }

void PrivacyPolicyPanel::OpenPage(const std::string& page) const {
    OpenUrl(webHost + page, [url = webHost + page] {
        if (auto* dialog = DriverConfirmNotification::Instance()) {
            dialog->ShowBaseConfirmNotification(Utils::GetTranslationSafely("提示"),
                                                Utils::FormatTerm("无法打开浏览器", url), {},
                                                Utils::GetTranslationSafely("确定"), "", {}, false);
        }
    });
}

void PrivacyPolicyPanel::OnAgreeBtnClick() {
    isAgree = true;
    GetComponent<Notification>()->Hide();
    SettingsStore::Default().Set<std::string>(agreeKey, "True");
    SettingsStore::Default().Save();
}

void PrivacyPolicyPanel::OnCancelBtnClick() {
    isAgree = false;
    GetComponent<Notification>()->Hide();
    Stage::Close();
}

}  // namespace vobrk
