#include "game/panels/rooms/RoomStartCountNotification.h"

#include "engine/ui/Animate.h"
#include "game/account/Entry.h"
#include "game/account/Events.h"
#include "game/account/UserDataManager.h"
#include "game/account/connection/TutorialMenuMgr.h"
#include "game/config/GameType.h"
#include "game/core/AudioClipManager.h"
#include "game/core/OrvelTimerManager.h"
#include "game/core/TextUtils.h"
#include "game/online/QuillonNetwork.h"
#include "game/protocol/messages/RoomMessages.h"
#include "game/run/RoomCustomDataManager.h"
#include "game/ui/Toast.h"
#include "game/ui/UIColors.h"
#include "game/ui/UIPanelManager.h"

namespace vobrk {

static const PanelClass<RoomStartCountNotification> registered;

void RoomStartCountNotification::Begin(std::function<void(bool isConnected)> delayAction,
                                       bool isMasterClient) {
    if (IsCounting()) return;  // pressed twice
    if (isMasterClient) {
        if (!QuillonNetwork::CustomIsConnected()) return;
        if (Room* room = QuillonNetwork::room()) room->SetIsOpen(false);
        Room_RoomStart start;
        start.syncedDataSceneName = RoomCustomDataManager::Instance()->syncedDataSceneName;
        NetSystemManager::SendRoomMessage(start);
    }
    UIPanelManager::ShowPanel<RoomStartCountNotification>();
    auto end = [delayAction = std::move(delayAction)] {
        const bool isConnected = QuillonNetwork::CustomIsConnected();
        if (delayAction) delayAction(isConnected);
        if (isConnected) return;
        UIPanelManager::HidePanel("RoomStartCountNotification");
        Toast("网络错误");
    };
    OrvelTimerManager::Instance()->SetTimer(end, IsShort() ? 1 : 3.5, 1, 0);
}

void RoomStartCountNotification::EnterGame(std::function<std::string()> scene) {
    if (IsEventOver(RoomCustomDataManager::Instance()->gameType)) return Toast("活动已经结束");
    auto enter = [scene = std::move(scene)](bool isConnected) {
        const std::string name = isConnected ? scene() : "";
        if (!name.empty()) TutorialMenuMgr::Instance()->EnterGameInRoom(name);
    };
    Begin(enter, true);
}

bool RoomStartCountNotification::IsCounting() {
    const auto* panel = UIPanelManager::GetPanel<RoomStartCountNotification>();
    return panel && panel->IsShow();
}

bool RoomStartCountNotification::IsShort() {
    return QuillonNetwork::inRoom() && QuillonNetwork::playerList().size() == 1 &&
           !UserDataManager::Instance()->passCountConfigSet.empty();
}

void RoomStartCountNotification::OnShow() {
    BaseUIPanel::OnShow();
    const int first = IsShort() ? 1 : 3;
    auto count = [this](int left) {
        countText->text = std::to_string(left);
        Animate::Pop(*countText.Object(), 0.3f);
        AudioClipManager::PlayEffectSound("UI/highlightFousOn");
    };
    count(first);
    for (int second = 1; second <= first; second++)
        timers.push_back(After(second, [=] { count(first - second); }));
    // The start leads to another scene. A player who is still here has missed it.
    timers.push_back(After(5.5, [this] {
        Hide();
        Toast("网络异常");
    }));
    UpdateDifficulty();
}

void RoomStartCountNotification::OnHide() {
    for (int32_t timer : std::exchange(timers, {})) OrvelTimerManager::Instance()->RemoveTimer(timer);
}

void RoomStartCountNotification::UpdateDifficulty() {
    const RoomState& run = *RoomCustomDataManager::Instance();
    constexpr int OfChapters = 3;  // the difficulty that depends on the chapter
    const bool isChapter = run.gameType == GameType::LongMap && run.difficulty == OfChapters;
    difficultyObj->SetActive(isChapter || run.gameType == GameType::SZBattle);
    factorObj->SetActive(isChapter);
    if (isChapter) {
        const int chapter = run.chapterDifficulty;
        factorNumText->text = chapter >= 1 && chapter <= 3 ? std::to_string(2 * chapter) : "";
        ShowDifficulty(chapter, "N4DifficultyIntro");
    } else if (run.gameType == GameType::SZBattle) {
        ShowDifficulty(run.difficulty, "SZBattleDifficultyIntro");
    }
}

void RoomStartCountNotification::ShowDifficulty(int difficulty, const char* introduction) {
    struct Look {
        const char* text;
        Color color;
    };
    static const Look looks[] = {{"", {1, 1, 1, 1}},
                                 {"难度 I", Utils::RGBAInt2Color(95, 197, 255)},
                                 {"难度 II", Utils::RGBAInt2Color(223, 93, 255)},
                                 {"难度 III", Utils::RGBAInt2Color(255, 0, 0)}};
    const Look& look = looks[difficulty >= 1 && difficulty <= 3 ? difficulty : 0];
    difficultyText->text = Utils::GetTranslationSafely(look.text);
    difficultyText->textColor = difficultyIcon->color = difficultyLine->color = look.color;
    difficultyIntroText->text = Utils::GetTranslationSafely(introduction + std::to_string(difficulty));
}

}  // namespace vobrk
