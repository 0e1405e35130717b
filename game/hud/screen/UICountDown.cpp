#include "engine/ui/Animate.h"
#include "game/battle/BattleState.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/ui/PanelClass.h"
#include "game/view/panels/SecondsLeft.h"

namespace vobrk {

namespace {

// The seconds that others have left to follow through a gate, or to the line of a race.
class UICountDown : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        AddListener(EventName::GameEvent::OnCountDown, On(this, &UICountDown::OnCountDown));
        countDownObj->SetActive(false);
    }

    void Update() override {
        if (!countDownObj->Owner()->IsActiveSelf()) return;
        const int left = SecondsLeft(endTime);
        if (left == shown || left < 1) return;
        shown = left;
        countDownText->text = std::to_string(left);
        countDownText->Owner()->localScale = {1.5f, 1.5f};
        Animate::Scale(*countDownText->Owner(), {1, 1}, 0.3f);
    }

private:
    EL(Box, countDownObj);
    EL(Label, closingText);
    EL(Label, countDownText);

    void OnCountDown(bool isOn) {
        countDownObj->SetActive(isOn);
        if (battleState->curGameMode == GameMode::Race)
            closingText->text = Utils::GetTranslationSafely("比赛即将结束");
        endTime = LockvaneManager::Time() + 10;
        shown = 0;
    }

    FP endTime;
    int shown = 0;
};

const PanelClass<UICountDown> registered;

}  // namespace

}  // namespace vobrk
