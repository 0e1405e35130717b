#include <cmath>

#include "game/battle/BattleState.h"
#include "game/battle/damage/Health.h"
#include "game/battle/entity/PropertyHolder.h"
#include "game/config/tables/Properties.h"
#include "game/config/tables/Spawns.h"
#include "game/core/EventName.h"
#include "game/core/TextUtils.h"
#include "game/level/modes/HomeScore.h"
#include "game/lockstep/LockvaneManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

constexpr int Waves = 16;  // and then a last one, which has its own time

// The defence of a home: when the next wave comes and which one is there, the score, and how the home does.
class UIGamePT : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (Element<Box>* hidden : {&BarRed, &BarGreen, &timeObj}) (*hidden)->SetActive(false);
        using Event = EventName::GameEvent;
        AddListener(Event::OnBrushTime, On(this, &UIGamePT::OnChangeTime));
        AddListener(Event::OnCharacterCreate, On(this, &UIGamePT::OnHomeCreate));
    }
    void Update() override {
        if (auto* score = ModeScore::Of<HomeScore>()) KillCountText->text = std::to_string(score->totalKill);
        if (home && !battleState->isGameOver) HomeHpText->text = std::to_string(home->health->curHP());
        if (isCountdown) Count(endTime - LockvaneManager::TimeF());
    }

private:
    EL(Box, BarRed);
    EL(Box, BarGreen);
    EL(Label, BarText);
    EL(Image, TenMin);
    EL(Image, SingleMin);
    EL(Image, TenSecond);
    EL(Image, SingleSecond);
    EL(Box, timeObj);
    EL(Label, KillCountText);
    EL(Label, HomeHpText);

    void OnChangeTime(const BigAIBornConfigRow* row, FP) {
        const int number = HomeScore::WaveOf(row->ID);
        if (number == 0) return;
        wave = number;
        Begin(static_cast<float>(row->DelayActiveTime) / 1000);
        ShowBar(false, Utils::GetTranslationSafely("下一波敌袭"));
    }
    void OnHomeCreate(PropertyHolder* holder) {
        if (holder->propertyConfigRow->ID == HomeScore::Home) home = holder;
    }

    void Begin(float seconds) {
        endTime = LockvaneManager::TimeF() + seconds;
        isCountdown = true;
        timeObj->SetActive(true);
    }
    void ShowBar(bool isAttack, const std::string& text) {
        BarRed->SetActive(isAttack);
        BarGreen->SetActive(!isAttack);
        BarText->text = text;
    }

    void Count(float remaining) {
        ShowDigits(static_cast<int>(std::max(remaining, 0.0f)));
        if (remaining > 0) return;
        isCountdown = false;
        timeObj->SetActive(false);
        if (wave <= Waves) return ShowBar(true, Utils::FormatTerm("敌袭 {0}/{1}", wave, Waves));
        ShowBar(true, Utils::GetTranslationSafely("最终限时波"));
        const auto* last = BigAIBornConfig::Instance->TryGet("PTBoss_NotAttack_Bonus_ware17");
        if (last && !std::exchange(lastWave, true))
            Begin(static_cast<float>(last->LifeTime - last->DelayActiveTime) / 1000);
    }
    void ShowDigits(int seconds) {
        const int minute = seconds / 60 % 60, second = seconds % 60;
        auto show = [](Image& image, int digit) {
            image.SetSprite(Text("MapItemCommon/damageNum_white_{0}", digit));
        };
        show(*TenMin, minute / 10);
        show(*SingleMin, minute % 10);
        show(*TenSecond, second / 10);
        show(*SingleSecond, second % 10);
    }

    int wave = 0;
    float endTime = 0;
    bool isCountdown = false;
    bool lastWave = false;  // its own time runs
    LifeRef<PropertyHolder> home;
};

const PanelClass<UIGamePT> registered;

}  // namespace

}  // namespace vobrk
