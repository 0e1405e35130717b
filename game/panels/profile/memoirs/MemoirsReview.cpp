// Plays the memoirs, from the first line to the last page.
#include "engine/base/Routine.h"
#include "game/account/UserDataManager.h"
#include "game/core/AudioClipManager.h"
#include "game/core/TextUtils.h"
#include "game/panels/profile/memoirs/NewMemoirsNotification.h"

namespace vobrk {

namespace {

struct Line {
    bool isRight;             // which character speaks
    const char* poster = "";  // the picture behind the curtain from this line on
};
constexpr Line lines[] = {{false},
                          {true},
                          {false},
                          {true},
                          {false},
                          {true},
                          {false},
                          {true, "Views/valley"},
                          {true, "Views/forest"},
                          {false, "Views/coast"},
                          {false, "Views/ridge"},
                          {false, "Views/castle"},
                          {true, "Views/hills"},
                          {true, "Views/altar"},
                          {false, "Views/lake"},
                          {true, "Views/house"}};
constexpr int firstPoster = 7, lastLine = std::size(lines) - 1, lastPage = 6;
constexpr float opened = 364, doorTime = 1;  // `opened`: the doors' distance from the middle

}  // namespace

Routine NewMemoirsNotification::FirstCoroutine() {
    co_await NextFrame();
    for (int line = 0; line <= lastLine; line++) co_await Talk(line);
    for (Group<AliceTalkItem>* talk : {&leftTalkobj, &rightTalkobj}) (*talk)->Hide(true);
    FirstTips->SetActive(true);
    co_await AwaitTap();

    FirstTips->SetActive(false);
    BookObj->SetActive(false);
    OpenBookObj->SetActive(true);
    for (int page = 1; page <= lastPage; page++) co_await TellPage(page);
    normalPageObj->SetActive(false);
    LastPageObj->SetActive(true);
    shareBtn->SetActive(true);
    clickMask->SetActive(false);
}

Routine NewMemoirsNotification::Talk(int line) {
    ShowPoster(line);
    AudioClipManager::PlayEffectSound("UI/CommonBtn03");
    AliceTalkItem& speaker = lines[line].isRight ? *rightTalkobj : *leftTalkobj;
    (lines[line].isRight ? *leftTalkobj : *rightTalkobj).Hide();
    speaker.Show(Utils::GetTranslationSafely(Text("MemoirsTalk{0}", line + 1)));
    if (!speaker.isShowed()) co_await Seconds(0.5);
    if (line >= firstPoster) co_await Seconds(0.5);
    co_await AwaitTap();
}

Routine NewMemoirsNotification::TellPage(int page) {
    AudioClipManager::PlayEffectSound("UI/CommonBtn03");
    normalPageObj->ShowPage(page, UserDataManager::Instance()->memoirsInfoData);
    co_await AwaitTap();
}

// A tap within the first second is an accident.
Routine NewMemoirsNotification::AwaitTap() {
    co_await Seconds(1);
    canClick = true;
    co_await [this] { return !canClick; };
}

void NewMemoirsNotification::ShowPoster(int line) {
    if (line < firstPoster) return;
    auto show = [this, line] {
        posterImg->SetSprite(lines[line].poster);
        BookObj->SetActive(line == lastLine);
        MoveDoors(true);
    };
    line == firstPoster ? show() : MoveDoors(false, show);
}

void NewMemoirsNotification::PlaceDoors(float fromMiddle) {
    leftDoorRect->anchoredPosition.x = -fromMiddle;
    rightDoorRect->anchoredPosition.x = fromMiddle;
}

void NewMemoirsNotification::MoveDoors(bool open, std::function<void()> then) {
    if (doors) doors->Kill();
    const float from = rightDoorRect->anchoredPosition.x, to = open ? opened : 0;
    doors =
        Tween::Share(this, doorTime, [this, from, to](float share) { PlaceDoors(Blend(from, to, share)); });
    if (then) doors->OnComplete(std::move(then));
}

}  // namespace vobrk
