#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/ui/InputField.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

class NameSettingGuide;

// Asks for a line of text. Its second template asks a new player for a name, with a guide who speaks before
// and after.
class InputFieldNotification : public BaseUIPanel {
public:
    EL(Button, confirmBtn);
    EL(Button, cancelBtn);
    EL(Label, titleText);
    EL(InputField, inputField);
    EL(Label, tipsTxt);

    // The login sets these. The first is called after each text that was typed, the second when the guide has
    // finished and the game begins.
    inline static void (*onTextEdited)() = nullptr;
    inline static void (*enterGame)() = nullptr;

    InputFieldNotification();
    ~InputFieldNotification() override;

    // Without tips the template's own stay.
    struct Options {
        ContentType contentType = ContentType::Standard;
        bool hideCancelBtn = false;
        bool autoHideWhenConfirmBtnClick = true;
        bool isNameSetting = false;  // with the guide; a confirmed name doesn't hide the dialog
        bool hasKeys = false;        // on a desktop: no click needed to type, and Enter confirms
        std::optional<std::string> tips = std::nullopt;
        std::string defaultText = "";
    };
    using BaseUIPanel::Show;
    void Show(const std::string& title, std::function<void(const std::string& text)> onConfirm,
              std::function<void()> onCancel, const Options& options);
    void ShowName(const std::string& title,
                  std::function<void(const std::string& name, const std::string& inviteCode)> onConfirm,
                  std::function<void()> onCancel, const Options& options);

    // To be called when the server has accepted the name.
    void PlayNameSettingGuide();
    NameSettingGuide* Guide() const { return guide.get(); }  // null in the general template

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;

private:
    void Update() override;
    void Prepare(const std::string& title, std::function<void()> onCancel, const Options& options);
    void PlayStaged(Routine routine);
    void StopStaged();
    void BeforeSceneLoad() { Hide(); }

    std::string ownTips;  // the template's
    bool hasGuide = false, hasKeys = false;
    std::unique_ptr<NameSettingGuide> guide;
    int stagedRoutine = 0;
};

}  // namespace vobrk
