#include "game/core/EventName.h"
#include "game/panels/rooms/RoomStartCountNotification.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/PanelClass.h"

namespace vobrk {

namespace {

std::string FirstSceneOfChapter() {
    const RoomState& run = *RoomCustomDataManager::Instance();
    const int chapter = run.chapterDifficulty;
    return Text("LongMapDifficultyN{0}_{1}", run.difficulty + 1,
                chapter >= 1 && chapter <= 3 ? 2 * chapter : 0);
}

// The choice between three difficulties, which starts a run of the last chapter.
class GameRoomMapLevelNotification : public BaseUIPanel {
public:
    EL(Button, closeBtn);
    Numbered<Button> levelBtn{*this, "levelBtn", 3};

protected:
    void Awake() override {
        BaseUIPanel::Awake();
        for (int i = 0; i < levelBtn.Count(); i++) {
            levelBtn[i].SetClick(
                [i] { RoomCustomDataManager::Instance()->SetPlayerSelectChapterDifficulty(i + 1); });
        }
        // The run starts when the whole room knows the difficulty.
        AddListener(EventName::RoomDataEvent::OnChapterDifficulty,
                    On(this, &GameRoomMapLevelNotification::OnEnterCallBack));
    }

private:
    void OnEnterCallBack() {
        RoomStartCountNotification::EnterGame(FirstSceneOfChapter);
        Hide();
    }
};

const PanelClass<GameRoomMapLevelNotification> registered;

}  // namespace

}  // namespace vobrk
