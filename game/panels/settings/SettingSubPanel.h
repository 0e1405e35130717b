#pragma once
#include <functional>

#include "engine/ui/Slider.h"
#include "game/ui/SubPanel.h"

namespace vobrk {

// The general settings, and the ways out of where the player is.
class SettingSubPanel : public BaseSubPanel {
public:
    EL(Slider, bgmSlider);
    EL(Slider, soundEffectSlider);
    EL(Image, highResolutionObj);  // where lights are painted in a size of their own
    EL(Toggle, highResolutionBtn);
    EL(Toggle, showFPSBtn);
    EL(Toggle, shakeBtn);
    EL(Button, changeAccountBtn);
    EL(Button, leaveRoomBtn);

    // The ways out of rooms and runs, which their managers fill.
    struct Exits {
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
    void OnChangeAccountBtnClick();
    void OnLeaveRoomBtnClick();
    void LeaveRun();
};

}  // namespace vobrk
