#include "game/ui/dialogs/InputFieldNotification.h"

#include "engine/base/Routine.h"
#include "engine/ui/Ui.h"
#include "engine/world/FieldReader.h"
#include "engine/world/SceneLoader.h"
#include "game/core/SceneName.h"
#include "game/ui/PanelClass.h"
#include "game/ui/dialogs/AnswerByKeys.h"
#include "game/ui/dialogs/NameSettingGuide.h"

namespace vobrk {

namespace {
const PanelClass<InputFieldNotification> registered;
}

InputFieldNotification::InputFieldNotification() = default;
InputFieldNotification::~InputFieldNotification() = default;

void InputFieldNotification::ReadFields(FieldReader& reader) { reader.Read("guide", hasGuide); }

void InputFieldNotification::Awake() {
    BaseUIPanel::Awake();
    if (hasGuide) guide = std::make_unique<NameSettingGuide>(*this);
    ownTips = tipsTxt->text;
    // Whoever asked for the text may be gone with the scene.
    SceneLoader::On().beforeLoad.Add(On(this, &InputFieldNotification::BeforeSceneLoad));
    GetNotification()->onContainerDisable.Add(Listener<>([this] {
        confirmBtn->onClick.Clear();
        cancelBtn->onClick.Clear();
    }));
    inputField->onEndEdit.Add(Listener<std::string>([](auto&) {
        if (onTextEdited) onTextEdited();
    }));
    OnReply<S2C_SubmitInviteCode>([this](auto& reply) {
        if (guide) guide->OnSubmitInviteCodeCallBack(reply);
    });
}

void InputFieldNotification::Prepare(const std::string& title, std::function<void()> onCancel,
                                     const Options& options) {
    BaseUIPanel::Show();
    StopStaged();
    titleText->text = title;
    titleText->SetActive(true);
    inputField->SetText(options.defaultText);
    inputField->contentType = options.contentType;
    tipsTxt->text = options.tips.value_or(ownTips);
    cancelBtn->SetActive(!options.hideCancelBtn);
    cancelBtn->SetClick([this, onCancel = std::move(onCancel)] {
        if (onCancel) onCancel();
        Hide();
    });
}

void InputFieldNotification::Show(const std::string& title, std::function<void(const std::string&)> onConfirm,
                                  std::function<void()> onCancel, const Options& options) {
    Prepare(title, std::move(onCancel), options);
    confirmBtn->SetClick([this, onConfirm, hides = options.autoHideWhenConfirmBtnClick] {
        if (onConfirm) onConfirm(inputField->text);
        if (hides) Hide();
    });
}

void InputFieldNotification::ShowName(const std::string& title,
                                      std::function<void(const std::string&, const std::string&)> onConfirm,
                                      std::function<void()> onCancel, const Options& options) {
    Prepare(title, std::move(onCancel), options);
    bool hides = options.autoHideWhenConfirmBtnClick && !options.isNameSetting;
    confirmBtn->SetClick([this, onConfirm, hides] {
        if (onConfirm) onConfirm(inputField->text, guide ? guide->InviteCode() : "");
        if (hides) Hide();
    });
    hasKeys = options.hasKeys;
    inputField->onSubmit.Clear();
    if (hasKeys) inputField->onSubmit.Add(Listener<std::string>([this](auto&) { PressFor(*confirmBtn); }));
    if (!guide || !options.isNameSetting || !SceneName::IsLogin()) return;
    titleText->SetActive(false);
    PlayStaged(guide->Introduce());
}

// On a desktop the name can be typed without a click, whenever nothing covers its field: also after a message
// that the name is taken was closed.
void InputFieldNotification::Update() {
    if (!hasKeys) return;
    const auto place = Ui::CenterOf(*inputField);
    const bool isFree = place && Ui::At(*place) == inputField.Get();
    if (isFree ? !InputField::IsTyping() : inputField->IsFocused())
        InputField::FocusOnly(isFree ? inputField.Get() : nullptr);
}

void InputFieldNotification::PlayNameSettingGuide() {
    if (guide) PlayStaged(guide->TakeLeave());
}

void InputFieldNotification::PlayStaged(Routine routine) {
    StopStaged();
    stagedRoutine = StartRoutine(std::move(routine));
}

void InputFieldNotification::StopStaged() {
    if (stagedRoutine) StopRoutine(std::exchange(stagedRoutine, 0));
}

}  // namespace vobrk
