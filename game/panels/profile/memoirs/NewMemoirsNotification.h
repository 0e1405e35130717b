#pragma once
#include "engine/base/Routine.h"
#include "game/panels/profile/memoirs/MemoirsPages.h"
#include "game/ui/PanelClass.h"
#include "game/ui/dialogs/AliceTalkItem.h"

namespace vobrk {

struct S2C_MemoirsShareReward;

// Tells what the account has done since its first day, as a little play. Two people of the town talk in front
// of a curtain. Then a book shows its pages, of which the last one is a picture to share.
class NewMemoirsNotification : public BaseUIPanel {
public:
    EL(Image, posterImg);
    EL(Image, leftDoorRect);
    EL(Image, rightDoorRect);
    Group<AliceTalkItem> leftTalkobj{*this, "leftTalkobj"};
    Group<AliceTalkItem> rightTalkobj{*this, "rightTalkobj"};
    EL(Label, FirstTips);
    EL(Box, BookObj);
    EL(Image, bookIcon);
    EL(Label, bookNameTxt);
    EL(Box, OpenBookObj);
    Group<MemoirsStory> normalPageObj{*this, "normalPageObj"};
    Group<MemoirsSummary> LastPageObj{*this, "LastPageObj"};
    EL(Button, clickMask);
    EL(Box, hideObj);
    EL(Button, musicBtn);
    Element<Image> musicSprite{*this, "musicBtn/Sign"};
    EL(Button, closeBtn);
    EL(Button, shareBtn);

    void Show() override;

protected:
    void Awake() override;
    void OnHide() override;

private:
    // MemoirsReview.cpp: the play
    Routine FirstCoroutine();
    Routine Talk(int line);
    Routine TellPage(int page);
    Routine AwaitTap();
    void ShowPoster(int line);
    void PlaceDoors(float fromMiddle);
    void MoveDoors(bool open, std::function<void()> then = {});
    void Reset();

    void OnMusicBtnClick();
    void OnShareBtnClick();
    static void OnMemoirsShareRewardCallBack(const S2C_MemoirsShareReward& reply);

    bool canClick = false;  // the next tap goes on
    bool isPlayMusic = true;
    int story = 0;  // the routine
    TweenPtr doors;
};

}  // namespace vobrk
