#pragma once
#include "game/account/relics/MyRelicsData.h"
#include "game/config/tables/Relics.h"
#include "game/panels/relics/RelicPopups.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

struct RelicsSetConfigRow;

// The details of a relic: what it and its set give, and the buttons for another level or star.
class RelicsInfomationPanel : public BaseUIPanel {
public:
    struct SetRelic : Elements {
        EL(Image, Icon);
        EL(Label, Name);
    };
    struct EffectItem : Elements {
        EL(Label, EffectName);
        EL(Label, EffectInfo);
    };
    // A value before and after. If it doesn't change, there is only one box.
    struct EnhanceEffectItem : Elements {
        EL(Label, EffectInfo);
        EL(Label, CurrentLevel);
        EL(Image, arrow);
        EL(Label, NextLevel);
        void ShowItem(const std::string& name, const std::string& now, const std::string& next);
    };
    EL(Image, relicsBg);
    EL(Image, relicIcon);
    EL(Image, infoAwakeImg);
    EL(Label, relicName);
    EL(Label, relicRarity);
    Group<RelicStars> starsGroup{*this, "starsGroup"};
    EL(Label, piecesNum);
    EL(Button, closeBtn);

    EL(Box, InfoPart);
    EL(Label, effectInfo);
    EL(Box, CombinationPart);
    EL(Label, comNameAndNum);
    Rows<SetRelic> comRelic{*this, "comRelic"};
    Rows<EffectItem> setEffect{*this, "setEffect"};
    EL(Label, noneCombination);

    EL(Box, enhancePart);
    EL(Label, levelUpTitle);
    EL(Box, enhanceGroup);
    EL(Label, currentLevel);
    EL(Label, nextLevel);
    EL(Box, upStarGroup);
    Group<RelicStars> starsGroup1{*this, "starsGroup1"};
    Group<RelicStars> starsGroup2{*this, "starsGroup2"};
    EL(Image, upStarAwakeImg);
    Rows<EnhanceEffectItem> relicsEffectInfo{*this, "relicsEffectInfo"};
    Rows<RelicMaterial> needMaterial{*this, "needMaterial"};
    EL(Button, checkAuto);
    EL(Image, autoComposeImg);
    EL(Label, takesText);  // what is used up, if the slots don't show it
    EL(Label, limitTips);

    EL(Box, btnGroupPart);
    EL(Button, backBtn);
    EL(Button, upStarBtn);
    EL(Image, Red);
    EL(Button, enhanceBtn);
    EL(Label, noenhanceTips);
    SubPanel<RelicCompose> combinePanel{*this, "combinePanel"};
    SubPanel<RelicPiecesChoose> piecesChoosePanel{*this, "piecesChoosePanel"};

    void ShowWithParams(std::string id, bool isStrengthClick);

protected:
    void Awake() override;
    void OnHide() override;
    void UpdateByReconnect() override { UpdateView(); }

private:
    enum View { Info, Enhance, UpStar };

    const MyRelicsData& Relic() const;
    const RelicsUpgradeConfigRow& Prices() const;
    bool IsOnlyUpStar() const { return Prices().Type1.empty(); }
    void Open(View newView);
    void UpdateView();
    void UpdateFace();

    void UpdateInfoPanel();
    void UpdateSet(const RelicsSetConfigRow& set);

    // RelicsRaising.cpp: levels and stars
    void UpdateEnhancePanel();
    void UpdateUpStarPanel();
    void UpdateEnhanceEffectItem(int nextLevel, int nextStar);
    void ShowEnd(const char* words);
    void AddMaterial(int material, int have, int need, RelicMaterial::Look look);
    void FillMaterials();
    void OnMaterial(int material);

    void OnEnhanceBtnClick();
    void OnUpStarBtnClick();
    void AskToLevelUp(View kind, const RelicPrices::Costs& materials);
    void OnLevelUpRelicsDataCallback(const S2C_RelicsDatas& reply);

    struct Shown {
        int material, have, need;
        RelicMaterial::Look look;
    };
    std::string relicId;
    bool isStrengthClick = false;
    View view = Info;
    View levelUpType = Info;  // what the last request was for
    bool isAutoCompose = false;
    std::vector<Shown> materials;
    RelicPrices::Costs chosenPieces;
    Awaited raising;
};

}  // namespace vobrk
