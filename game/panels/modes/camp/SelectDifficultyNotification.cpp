#include "game/config/GameType.h"
#include "game/config/tables/Drops.h"
#include "game/config/tables/RunRewards.h"
#include "game/core/EventName.h"
#include "game/panels/rooms/RoomStartCountNotification.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

std::string FirstScene() {
    const RoomState& run = *RoomCustomDataManager::Instance();
    if (run.gameType != GameType::SZBattle) return "";
    if (run.gameConfig == "SZBattle1") return "SZBattle001";
    return run.gameConfig == "SZBattle2" ? "SZBattle101" : "";
}

// The choice between three difficulties, which starts a run for the player's camp.
class SelectDifficultyNotification : public BaseUIPanel {
public:
    struct Level : Elements {
        EL(Label, fortuneText);
        EL(Label, diamondText);
    };
    EL(Button, closeBtn);
    Numbered<Level> levelBtn{*this, "levelBtn", 3};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (int i = 0; i < levelBtn.Count(); i++) {
            const int difficulty = i + 1;
            levelBtn[i].SetClick(
                [difficulty] { RoomCustomDataManager::Instance()->SetDifficulty(difficulty); });
            const auto* fortune = MaterialFallConfig::Instance->TryGet(Text("Fortune{0}", difficulty));
            const auto* pay = CountConfig::Instance->TryGet(Text("SZBattle{0}-2", difficulty));
            if (fortune) levelBtn[i].fortuneText->text = std::to_string(fortune->Num.at(0));
            if (pay) levelBtn[i].diamondText->text = std::to_string(pay->DiamondBaseNum);
        }
        // The run starts when the whole room knows the difficulty.
        AddListener(EventName::RoomDataEvent::OnDifficulty,
                    On(this, &SelectDifficultyNotification::OnEnterCallBack));
    }

private:
    void OnEnterCallBack() {
        RoomStartCountNotification::EnterGame(FirstScene);
        Hide();
    }
};

const PanelClass<SelectDifficultyNotification> registered;

}  // namespace

}  // namespace vobrk
