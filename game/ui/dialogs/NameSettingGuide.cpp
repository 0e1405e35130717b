#include "game/ui/dialogs/NameSettingGuide.h"

#include <algorithm>

#include "engine/base/Routine.h"
#include "engine/ui/Animate.h"
#include "engine/ui/Ui.h"
#include "engine/view/Input.h"
#include "game/core/AudioClipManager.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/NetSystemManager.h"
#include "game/ui/Toast.h"
#include "game/ui/dialogs/InputFieldNotification.h"

namespace vobrk {

namespace {

constexpr const char* headPicture = "NameSetting/nicknameEmoji_1_0";
constexpr float landingHeight = 62;

bool IsTouched() {
    if (Input::IsPressed(Key::Enter)) return true;
    return std::any_of(Input::Touches().begin(), Input::Touches().end(), [](const Touch& touch) {
        return touch.phase == TouchPhase::Began && Ui::At(touch.place);
    });
}

}  // namespace

NameSettingGuide::NameSettingGuide(InputFieldNotification& dialog) : dialog(dialog) {
    BindElements(dialog.Owner());
    inviteBtn->AddClick([this] { OnClickInviteBtn(); });
    checkBtn->AddClick([this] { OnClickCheckBtn(); });
}

std::string NameSettingGuide::InviteCode() const {
    return inviteInputField.Object()->IsActiveSelf() ? inviteInputField->text : "";
}

void NameSettingGuide::ShowInput(bool shows) {
    dialog.tipsTxt->SetActive(shows);
    dialog.inputField->SetActive(shows);
    dialog.confirmBtn->SetActive(shows);
    inviteBtn.Object()->Parent()->SetActive(shows);
}

Routine NameSettingGuide::Talk(std::string text) {
    AudioClipManager::PlayEffectSound("UI/CommonBtn03");
    talkItemObj->headImage->SetSprite(headPicture);
    talkItemObj->Show(text);
    if (!talkItemObj->isShowed()) co_await Seconds(0.5);
    co_await Seconds(1);  // a tap before that is an accident
    co_await IsTouched;
}

Routine NameSettingGuide::Introduce() {
    ShowInput(false);  // it may be back after a lost connection
    clickMaskObj->SetActive(true);
    co_await NextFrame();
    SceneObject& plate = *animObj.Object();
    Animate::Move(plate, {animObj->anchoredPosition.x, landingHeight}, 1)
        ->SetEase(Ease::InExpo)
        ->OnComplete([this, &plate] {
            smokeGroup->SetActive(true);
            AudioClipManager::PlayEffectSound("TestHit/hammerHit_2");
            Animate::ShakePosition(plate, {2, 2}, 0.5f);
        });
    co_await Seconds(1.5);

    smokeGroup->SetActive(false);
    maskedObj->SetActive(true);
    co_await Talk(Utils::GetTranslationSafely("NameSetting_01"));
    co_await Talk(Utils::GetTranslationSafely("NameSetting_02"));
    talkItemObj->Hide(true);
    maskedObj->SetActive(false);
    clickMaskObj->SetActive(false);
    ShowInput(true);
}

Routine NameSettingGuide::TakeLeave() {
    std::string name = dialog.inputField->text;
    clickMaskObj->SetActive(true);
    ShowInput(false);
    nameTxt->SetActive(true);
    Animate::Type(*nameTxt, name, 1)->OnComplete([this] {
        Animate::Scale(*warnTipsTxt.Object(), {1, 1}, 0.5f);
        clickMaskObj->SetActive(false);
    });
    co_await Seconds(2.5);

    maskedObj->SetActive(true);
    co_await Talk(Utils::FormatTerm("NameSetting_03", name));
    co_await Talk(Utils::GetTranslationSafely("NameSetting_04"));
    talkItemObj->Hide(true);
    maskedObj->SetActive(false);
    dialog.Hide();
    if (InputFieldNotification::enterGame) InputFieldNotification::enterGame();
}

void NameSettingGuide::OnClickInviteBtn() {
    bool opens = !inviteInputField.Object()->IsActiveSelf();
    inviteInputField->SetActive(opens);
    checkImg->SetActive(opens);
    checkBtn->SetActive(opens);
    dialog.tipsTxt->SetActive(!opens);
    if (!opens) checkTxt->SetActive(false);
}

void NameSettingGuide::OnClickCheckBtn() {
    if (inviteInputField->text.empty()) return Toast("请先输入邀请码");
    C2S_SubmitInviteCode question;
    question.uid = QuillonNetwork::player().UserId;
    question.inviteCode = inviteInputField->text;
    question.isCheck = 1;
    NetSystemManager::SendMessage(question);
}

void NameSettingGuide::OnSubmitInviteCodeCallBack(const S2C_SubmitInviteCode& reply) {
    if (reply.rtCode != 2001) return;
    checkTxt->SetActive(true);
    checkTxt->text =
        Utils::GetTranslationSafely(reply.inviteCode.empty() ? "<color=#FF0000>该邀请码错误!!!</color>"
                                                             : "<color=#4AFF09>该邀请码可用！</color>");
}

}  // namespace vobrk
