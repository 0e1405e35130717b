#pragma once
#include "engine/ui/Slider.h"
#include "game/panels/kit/Awaited.h"
#include "game/protocol/messages/SeasonTalentMessages.h"
#include "game/run/loadouts/SeasonTalents.h"
#include "game/ui/BaseUIPanel.h"

namespace vobrk {

// The tree of a season's talents. Only the service spends points; the page shows its answers. The buttons are
// in the order of the table's rows.
class SeasonTalentNotification : public BaseUIPanel {
public:
    struct TalentItem : Elements {
        EL(Image, flower);
        EL(Label, numText);
        EL(Image, effect);  // its level was just raised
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

    EL(Image, talentRight);  // the details of the chosen talent
    EL(Button, talentRightBtn);
    EL(Image, talentIcon);
    EL(Label, talentNameText);
    EL(Label, introduceText);
    EL(Label, tipsText);  // why it can't be raised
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

    // SeasonTalentTree.cpp: draws the page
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
    Vector2 homeOfRight;  // the place into which talentRight slides
    Awaited changing, naming;
};

}  // namespace vobrk
