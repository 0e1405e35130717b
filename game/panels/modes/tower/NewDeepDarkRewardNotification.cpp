#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

namespace {

// What the weekly ranking of the deep dark pays for each place. The layout has the numbers.
class NewDeepDarkRewardNotification : public BaseUIPanel {
protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (int i = 0; i < text.Count(); i++) text[i].text += " " + Utils::GetTranslationSafely("魔晶");
        warningText->text = UIUtils::FastGetBaseTxLocalizeConfigLocalize("DeepDarkRewardTips", 0);
    }

private:
    EL(Button, closeBtn);
    EL(Label, warningText);
    Numbered<Label> text{*this, "Text", 6};
};

const PanelClass<NewDeepDarkRewardNotification> registered;

}  // namespace

}  // namespace vobrk
