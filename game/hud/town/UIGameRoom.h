#pragma once
#include <string>

#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Over the scene where the players of a room gather. The room's leader begins the run here or looks for
// others to join, and everybody sees how long that takes.
class UIGameRoom : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    static UIGameRoom* Instance();
    static bool IsForNobodyElse();  // in this mode others are neither looked for nor asked

    // For the tutorial. Both also work where this panel doesn't exist.
    static void StartGameClick();
    static SceneObject* GetStartBtn();

    EL(Button, startBtn);
    EL(Button, cancelMatchBtn);
    EL(Button, startMatchBtn);
    EL(Image, countImageBgObj);
    EL(Label, countText);
    EL(Box, btnParentObj);

protected:
    void Awake() override;

private:
    void LateUpdate() override;
    void UpdateBtn();
    void StartCount();
    void StopCount();
    void SetMatchOpen();

    void OnStartBtnClick();
    void OnStartMatchBtnClick();

    bool isStartCount = false;
    double startCountTime = -1;  // as Clock counts
};

}  // namespace vobrk
