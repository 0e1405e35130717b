#include "engine/ui/Animate.h"
#include "game/core/SceneName.h"
#include "game/core/TextUtils.h"
#include "game/level/modes/KillScores.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

// The battle of the camps: what it is called, and the run's score.
class UIGameSZBattle : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        battleNameText->text = Utils::GetTranslationSafely(SceneName::current() + "_BattleName");
        // The level's banner stands beside it at first and says the same.
        battleNameText->alpha = 0;
        Animate::Fade(*battleNameText.Object(), 1, 0.5f)->SetDelay(4);
    }
    void Update() override {
        if (auto* score = ModeScore::Of<SZScore>()) scoreText->text = std::to_string(score->totalScore);
    }

private:
    EL(Label, scoreText);
    EL(Label, battleNameText);
};

const PanelClass<UIGameSZBattle> registered;

}  // namespace

}  // namespace vobrk
