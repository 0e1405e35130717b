#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// What the weekly ranking of the tower pays for each place. The layout has the numbers.
class TowerRewardNotification : public BaseUIPanel {
protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (int i = 0; i < text.Count(); i++) text[i].text += " " + Utils::GetTranslationSafely("魔晶");
    }

private:
    EL(Button, closeBtn);
    Numbered<Label> text{*this, "Text", 6};
};

const PanelClass<TowerRewardNotification> registered;

}  // namespace

}  // namespace vobrk
