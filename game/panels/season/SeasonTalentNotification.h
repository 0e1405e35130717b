#pragma once
#include "engine/ui/Slider.h"
#include "game/panels/kit/Awaited.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "game/run/loadouts/SeasonTalents.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The tree of a season's talents. Points are spent by the service alone: the page shows what it answers. A
// node's place among the buttons is that of its row.
class SeasonTalentNotification : public BaseUIPanel {
public:
    struct TalentItem : Elements {
        EL(Image, flower);
        EL(Label, numText);
        EL(Image, effect);  // it has just grown
        EL(Image, select);
    };
    struct PageItem : Elements {
        EL(Label, talentText);
        EL(Button, lockBtn);
        EL(Image, wornImg);
    };
    Numbered<Image> line{*this, "Line", 8};
    Numbered<TalentItem> talentBtn{*this, "TalentBtn", 12};

    EL(Label, seasonLevelText);
    EL(Slider, seasonLevelBar);
    EL(Label, curTalentNumText);  // free points
    EL(Label, nextTimeText);

    EL(Button, chooseTalentBtn);
    EL(Label, talentPageNameText);
    EL(Image, talentPageList);
    Numbered<PageItem> talentPageBtn{*this, "TalentPageBtn", 2};
    EL(Button, resetBtn);
    EL(Button, changeNameBtn);

    EL(Image, talentRight);  // the chosen one
    EL(Button, talentRightBtn);
    EL(Image, talentIcon);
    EL(Label, talentNameText);
    EL(Label, introduceText);
    EL(Label, tipsText);  // why it can't grow
    EL(Label, costText);
    EL(Button, upBtn);
    EL(Label, upText);
    EL(Button, allUpBtn);
    EL(Label, allUpText);

protected:
    void Awake() override;
    void OnShow() override;

private:
    void SetClicks();
    void UpdateTalentInfo(const S2C_SeasonTalent& reply);
    void UpdateTalentPage(const S2C_SeasonTalentPage& reply);
    void OnRenamed(const S2C_SeasonReNameTalentPage& reply);
    void OnChosenPage(int page);
    void OnUnlockPage(int page);
    void OnResetBtnClick();
    void OnChangeNameBtnClick();
    void LevelUp(bool toTheTop);

    // SeasonTalentTree.cpp: what the page shows
    void ShowPages();
    void ShowSeason();
    void ShowTree();
    void Select(int index);
    void CloseRight();
    void ShowChosen();
    void ShowLevelUp(const SeasonTalentConfigRow& talent, int level);

    const SeasonTalentConfigRow* Chosen() const;
    bool IsOpen(int page) const;
    std::string NameOf(int page) const;

    S2C_SeasonTalent overview;
    int chosen = 0;
    Vector2 homeOfRight;  // from where it comes in
    Awaited changing, naming;
};

}  // namespace vobrk
