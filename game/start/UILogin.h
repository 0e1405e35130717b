#pragma once
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The login screen. A new player agrees to the terms and logs in; one who has been here before is greeted
// and only starts.
class UILogin : public BaseUIPanel {
public:
    EL(Label, versionText);
    EL(Button, startGameBtn);
    EL(Button, changeAccountBtn);
    EL(Box, loginPanelObj);
    EL(Box, welcomePanelObj);
    EL(Image, layoutBgRect);
    EL(Button, kpsdkBtn);
    EL(Button, emailBtn);
    EL(Label, loginText);
    EL(Button, hintBtn);
    EL(Label, loadingtext);
    EL(Button, sureBtn);
    EL(Image, hook);
    EL(Button, pribacyBtn);
    EL(Button, userBtn);
    EL(Box, shieldingImg);  // keeps fingers off until the channel is ready
    EL(Box, Protocolpanel);
    EL(Label, MidText);
    EL(Label, DownText);
    EL(Button, urlBtn);
    EL(Image, skyBGImg);
    EL(Image, frontCloudImg_1);
    EL(Image, backCloudImg_1);
    EL(Image, moonImg);
    EL(Image, frontCloudImg_2);
    EL(Image, backCloudImg_2);

    void OnSDKInitCallBackSuccess();
    void OnKpSDKLoginFail();  // lets the player try again
    void OnChangeLogin();     // the channel's account has gone
    void OnKpSDKBtnClick();   // logs in

protected:
    void ReadFields(FieldReader& reader) override;
    void Awake() override;
    void Start() override;
    void Update() override;
    void OnShow() override;

private:
    void UpdateView();
    void SetAgreement(bool isAgreed);
    bool HasAgreed() const;
    bool MayLogin();
    void OnEmailBtnClick();
    void OnStartGameBtnClick();
    void OnChangeAccountBtnClick();
    void OnHintBtnClick();
    void Drift(Widget& image, float speed, bool isPaired) const;

    float skySpeed = 0, moonSpeed = 0, frontCloudSpeed = 0, backCloudSpeed = 0;  // units a second
    std::string urlOfRecord;  // where the game's licence can be looked up
    bool IsAgreeMent = false;
    bool OnClick = true;  // nothing is under way
};

}  // namespace vobrk
