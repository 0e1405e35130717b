#include "game/config/tables/CardRewards.h"
#include "game/level/flow/EchoDreamReward.h"
#include "game/lockstep/MyLockvaneManager.h"
#include "game/view/panels/ButtonListPanel.h"

namespace vobrk {

namespace {

// The packs that a level of an echo dream begins with.
class EchoDreamRewardNotification : public ButtonListPanel {
protected:
    void Awake() override {
        ButtonListPanel::Awake();
        closeBtn->SetActive(false);
    }
    void OnShow() override {
        ButtonListPanel::OnShow();
        MyLockvaneManager::IsStopInSinglePlayerMode(true);
    }
    void OnHide() override { MyLockvaneManager::IsStopInSinglePlayerMode(false); }
    // A run that goes on after a kill opens it anew, and then has the player's choice already.
    void Update() override {
        if (echoDreamReward->echoDreamRewardSelected) Hide();
    }

    std::vector<Choice> Choices() override {
        std::vector<Choice> choices;
        for (const CardRewardConfigRow* row : echoDreamReward->echoDreamRewards) {
            const int index = static_cast<int>(choices.size());
            choices.push_back({row->Translate(row->Name_TxLocalize), [this, index] {
                                   InputManager::Send(OtherMessageKeyValue::EchoDreamSelectReward,
                                                      std::to_string(index));
                                   Hide();
                               }});
        }
        return choices;
    }
};
const PanelClass<EchoDreamRewardNotification> echoDream;

}  // namespace

}  // namespace vobrk
