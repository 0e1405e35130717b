#pragma once
#include <string>
#include <vector>

#include "engine/ui/Slider.h"
#include "game/config/GameType.h"
#include "game/ui/BaseUIPanel.h"
#include "game/ui/goods/UIGoodsItem.h"

namespace vobrk {

class RedDot;

// Every run begins here: the player chooses a chapter or another mode, which opens a room for it. The code of
// the other modes is in GamePlayItem.cpp.
class GameStartNotification : public BaseUIPanel {
public:
    static constexpr const char* Frame = Page;

    struct ChapterItem : Elements {
        Element<Image> selectedImg{*this, "Selected"};
        Element<Button> ruleBtn{*this, "RuleBtn"};
        Element<Label> chapterText{*this, "Text"};
        Element<Image> lockImg{*this, "Lock"};

        void Select(bool isSelected);
    };

    // A mode in the list over the chapters.
    struct GamePlayItem : Elements {
        EL(Button, btn);
        EL(Label, rewardText);
        EL(Image, gameplayBG);
        EL(Button, ruleBtn);
        EL(Label, nameText);
        EL(Label, bottomText);  // how often the player can still enter, with how many tickets, or until when
        EL(Box, lockObj);
        EL(Label, lockText);
        GameStartNotification* view = nullptr;
        GameType::Mode gameType{};
        bool locked = false;

        void Init(GameStartNotification& panel);
        void UpdateGameType(GameType::Mode newType);

    private:
        void OnBtnClick();
        void OnDreamDramaClick();
    };

    EL(Image, chapterTexture);
    EL(Button, closeBtn);
    EL(Box, chapterItemGroup);
    Numbered<ChapterItem> chapterItemArray{*this, "ChapterItem", 4};
    EL(Label, chapterRewardText);  // below the chosen chapter
    EL(Box, vitalityObj);
    EL(Slider, vitalityImage);
    EL(Label, vitalityText);
    EL(Label, chapterNameText);
    EL(Label, difficultyText);
    EL(Label, introduceText);
    EL(Box, chapterLockObj);
    EL(Label, chapterLockText);
    Rows<UIGoodsItem> introduceRewardItem{*this, "IntroduceRewardItem"};
    EL(Box, chapter3BoxObj);  // the energy chests of the day
    EL(Image, chapter3BoxFillImage);
    EL(Box, chapter3BoxPoint);
    EL(Image, chapter3BoxImage);
    EL(Label, chapter3BoxProgressText);
    EL(Button, chapter3BoxBtn);
    EL(Image, box_Red);
    EL(Button, dailyBtn);
    EL(Button, weeklyBtn);
    EL(Button, activityBtn);
    EL(Button, seasonAdventureBtn);
    EL(Image, seasonIcon);
    EL(Label, costText);
    EL(Button, startBtn);
    EL(Image, clickEffect);  // shows new players where to press
    EL(Box, gamePlayBG);
    EL(Label, gamePlayText);
    EL(Button, gamePlayCloseBtn);
    Rows<GamePlayItem> gamePlayItemArray{*this, "GameplayItem"};
    EL(Box, difficultyBtnGroup);
    EL(Button, easyBtn);
    EL(Button, normalBtn);
    EL(Button, hardBtn);

    void Show() override;  // selects the highest open chapter
    void OnSelectChapter(int chapterIndex);
    void JoinGame(GameType::Mode gameType, int difficulty, const std::string& gameConfig);
    void ShowDifficulties(const GamePlayItem& item);
    void OnCloseBtnClick();

    // For lessons and shortcuts.
    SceneObject* GetDailyBtnGameObject() const { return dailyBtn.Object(); }
    void ShowEchoDream() { OnDailyBtnClick(); }
    void ClickDailyBtn() { OnDailyBtnClick(); }
    void ClickWeeklyBtn() { OnWeeklyBtnClick(); }
    void ClickEchoDream() { OnEchoDreamClick(); }

protected:
    void Awake() override;
    void OnShow() override;
    void UpdateByReconnect() override { UpdateUnlockItem(); }  // an event may begin or end
    void OnHide() override;

private:
    void UpdateVitalityValue();
    void UpdateUnlockItem();
    void ShowChapter(int chapter);
    void ShowPrologue();
    void ShowLock(int chapter);
    void ShowRewards(const std::string& mode);
    void OnStartBtnClick();
    void OnEchoDreamClick();

    void UpdateAbyssalBox();
    void OnChapter3BoxBtnClick();

    void OnDailyBtnClick();
    void OnWeeklyBtnClick();
    void OnActivityBtnClick();
    void OnSeasonAdventureBtnClick();
    void UpdateGamePlay(const std::string& title, const std::vector<GameType::Mode>& modes);
    void OnGamePlayCloseBtnClick();
    void HideDifficulties();

    int chapterSelected = -1;
    bool canGet = false;  // an energy chest can be opened
    GameType::Mode difficultyGameType{};
};

}  // namespace vobrk
