#include "game/boot/PrivacyPolicyPanel.h"

#include "engine/base/Kinds.h"
#include "engine/platform/Browser.h"
#include "engine/platform/SettingsStore.h"
#include "engine/view/parts/Stage.h"
#include "engine/world/FieldReader.h"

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

void PrivacyPolicyPanel::OnServeBtnClick() { OpenUrl(webHost + "/user_agreement.html"); }
void PrivacyPolicyPanel::OnPolicyBtnClick() { OpenUrl(webHost + "/privacy_policy.html"); }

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
