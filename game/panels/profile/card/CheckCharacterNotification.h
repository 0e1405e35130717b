#pragma once
#include "game/panels/looks/SweepLight.h"
#include "game/protocol/messages/ProfileMessages.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

// A player's page: face, name, rank and title, the hero with pet and effects, and the sizes of the
// collections. On their own page, players can also change their face, name and title.
class CheckCharacterNotification : public BaseUIPanel {
public:
    EL(Image, headFrameImage);
    EL(Image, headImage);
    EL(Image, levelIconImage);
    EL(Label, levelText);
    EL(Button, ttileBtn);
    EL(Image, ttileImage);
    EL(SweepLight, flowLight);
    EL(Label, nameText);
    EL(Label, relicsScore);
    EL(Label, cardLevel);
    EL(Label, relicsSet3StarsNum);
    EL(Label, petSigilNum);
    EL(Label, playerEffectNum);
    EL(Label, relicsSetNum);
    EL(Label, relicsSetAwakeNum);
    EL(Label, skinNum);
    EL(Label, trailEffectNum);
    EL(Image, trailImage);
    EL(Image, characterImage);
    EL(Image, petsImage);
    EL(Box, relicsEffect);
    EL(Button, btnClose);
    EL(Button, nameBtn);
    EL(Button, headFrameBtn);
    EL(Label, titleTMP);
    EL(Label, changeHint);
    EL(Box, content);

    void ShowWithParams(std::string userId);  // empty: the player's own page

protected:
    void Awake() override;
    void OnHide() override;
    void UpdateByReconnect() override { Ask(); }  // the request may have been lost

private:
    void Ask();
    void Fill(const S2C_CheckCharacterInfo& card);
    void ShowHead(const std::string& head);
    void ShowHeadFrame(const std::string& frame);
    void ShowName(const std::string& frame, const std::string& name);
    void ShowTitle(const std::string& title);
    void ShowCharacter(const S2C_CheckCharacterInfo& card);
    void ShowPet(const std::string& pet);
    void ShowTrail(const std::string& trail);
    void ShowRelics(const std::string& set, int star);

    std::string shownUser;
    bool isLocalPlayer = false;
    Vector2 characterPlace;  // the layout's place, for heroes without a trail
    Ref<SceneObject> effectObj;
};

}  // namespace vobrk
