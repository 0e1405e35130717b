#include "game/account/UserDataManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/rooms/LongMapEnter.h"
#include "game/panels/rooms/RewardGridPanel.h"
#include "game/panels/rooms/RoomStartCountNotification.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/run/RoomFields.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

namespace {

struct Look {
    const char *picture, *button, *rewards;
    Color text, outline;
};

const Look& LookOf(int difficulty) {
    const Color purple = Utils::RGBAInt2Color(206, 111, 208), pink = Utils::RGBAInt2Color(254, 189, 255);
    static const Look looks[] = {
        {"NewLongMapEnterNotificaion/noramlMapBigIcon", "CommonButtonUI/ButtonWoodenBigGreen_0", "LongMap",
         Utils::RGBAInt2Color(7, 76, 24), Utils::RGBAInt2Color(196, 250, 209)},
        {"NewLongMapEnterNotificaion/hardMapBigIcon", "CommonButtonUI/ButtonWoodenBigPurple_0",
         "LongMapDifficulty", purple, pink},
        {"NewLongMapEnterNotificaion/ChapterIII_MapBigIcon", "CommonButtonUI/ButtonWoodenBigPurple_0",
         "LongMapChapterIII", purple, pink}};
    return looks[difficulty == 1 || difficulty == 2 ? difficulty : 0];
}

// The first scene depends on the number of light factors, which make the run harder. The run and the factors
// are paid for when the scene begins.
std::string FirstScene() {
    constexpr int Beginners = 3;
    const RoomState& run = *RoomCustomDataManager::Instance();
    if (run.difficulty == 0)
        return UserDataManager::Instance()->hunterLevel < Beginners ? "LongMapFirst" : "LongMap";
    return Text("LongMapDifficultyN{0}_{1}", run.difficulty + 1,
                RoomState::Of(run.playerSelectLightFactorDic, OwnNumber()).size());
}

// Describes the hunt and its rewards to the room's master before it starts.
class LongMapEnterNotificaion : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    EL(Button, enterBtn);
    Element<DoubleText> enterText{*this, "enterBtn/Label"};
    Group<RewardGridPanel> rewardGridObj{*this, "rewardGridObj"};
    EL(Image, leftBgImg);
    EL(Label, ModeText);

    void ShowWithParams(int difficulty) {
        Show();
        const Look& look = LookOf(difficulty);
        leftBgImg->SetSprite(look.picture);
        enterBtn->SetSprite(look.button);
        enterText->SetColor(look.text, look.outline);
        rewardGridObj->Show(look.rewards);
    }

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        enterBtn->SetClick([this] {
            EnterLongMap();
            if (RoomStartCountNotification::IsCounting()) Hide();
        });
    }
    void OnShow() override {
        BaseUIPanel::OnShow();
        const int difficulty = RoomCustomDataManager::Instance()->difficulty;
        if (difficulty > 2) return;
        ModeText->text = Utils::GetTranslationSafely(difficulty == 2 ? "AbyssIntroduction" : "猎魔道场介绍");
    }
};

const PanelClass<LongMapEnterNotificaion> registered;

}  // namespace

void EnterLongMap() { RoomStartCountNotification::EnterGame(FirstScene); }

}  // namespace vobrk
