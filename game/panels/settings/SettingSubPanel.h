#pragma once
#include <functional>

#include "engine/ui/Slider.h"
#include "game/ui/SubPanel.h"
#include "game/ui/Tabs.h"

namespace vobrk {

// The general settings, and the buttons that leave the room, the run or the account.
class SettingSubPanel : public BaseSubPanel {
public:
    EL(Slider, bgmSlider);
    EL(Slider, soundEffectSlider);
    EL(Image, highResolutionObj);  // hidden if the size of lights can't be changed
    EL(Toggle, highResolutionBtn);
    EL(Toggle, showFPSBtn);
    EL(Toggle, shakeBtn);
    Numbered<Button> languageBtn{*this, "languageBtn", 2};
    EL(Button, changeAccountBtn);
    EL(Button, leaveRoomBtn);

    // Leaving rooms and runs. Their managers set these.
    struct Exits {
        // A question for players who would lose something by leaving now; empty if they wouldn't.
        std::function<std::string()> question;
        std::function<void()> leaveGatheringRoom;
        std::function<void()> settleForcedExit;  // sends the results of a run that is given up
        std::function<void()> leaveRun;
        std::function<void()> endSinglePlayerRun;
        std::function<void()> endReplay;
    };
    static inline Exits exits;

protected:
    void Awake() override;
    void OnShow() override;

private:
    Tabs languages;

    void OnChangeAccountBtnClick();
    void OnLeaveRoomBtnClick();
    static void Leave();
    static void LeaveRun();
};

}  // namespace vobrk
