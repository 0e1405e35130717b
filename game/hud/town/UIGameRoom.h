#pragma once
#include <string>

#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Over the scene where the players of a room gather: its master begins the run here or looks for others to
// join, and everybody sees for how long.
class UIGameRoom : public BaseUIPanel {
public:
    static constexpr auto Frame = Hud;

    static UIGameRoom* Instance();
    static bool IsForNobodyElse();  // its mode, so that others are neither looked for nor asked

    // For the tutorial; both do without the piece.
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
