#pragma once
#include "game/panels/kit/PackButton.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// Posters about new things, shown one after another after a login.
class NewGiftPackLoginPushNotification : public BaseUIPanel {
public:
    EL(Image, bgImg);
    EL(Image, characterImg);
    EL(Label, titleText);
    EL(Label, nameText);
    EL(Label, tipsText);
    Group<PackButton> buyBtn{*this, "buyBtn"};
    EL(Button, goBtn);
    EL(Button, notShowBtn);  // no more posters today
    EL(Image, checkIcon);
    EL(Button, closeBtn);  // goes on to the next poster

    void ShowWithParams(const std::string& id, int index);

protected:
    void Awake() override;

private:
    void ShowPoster();
    void ShowButtons();
    void Next();

    std::string poster;
    int place = 0;  // in the account's list
};

}  // namespace vobrk
