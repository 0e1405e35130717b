#include "game/panels/lobby/GuideTalk.h"

#include "engine/base/Text.h"
#include "engine/ui/Animate.h"
#include "game/ui/UIUtils.h"

namespace vobrk {

void GuideTalk::SetTalkContent(int index) {
    Hide();
    coldImg->SetSprite(Text("NewLobbyUINotification/MainUI_exp_ColdWater_{0}_0", index));
    contentTxt->text.clear();
    talkObj->SetActive(true);
    talkObj->alpha = 0;
    SceneObject& bubble = *talkObj.Object();
    bubble.localScale = {0.95f, 0.95f};
    constexpr float toRead = 3;
    talk = Tween::Sequence(talkObj.Get());
    talk->SetUnscaled(true);
    talk->Append(Animate::Fade(bubble, 1, 0.3f));
    talk->Insert(0, Animate::Scale(bubble, {1, 1}, 0.3f));
    talk->Append(Animate::Type(
        *contentTxt, UIUtils::FastGetBaseTxLocalizeConfigLocalize("NewLobbyUITalkContent", index), 1));
    talk->AppendInterval(toRead);
    talk->Append(Animate::Fade(bubble, 0, 0.3f));
    talk->OnComplete([this] { talkObj->SetActive(false); });
}

void GuideTalk::Hide() {
    if (talk) talk->Kill();
    talk = {};
    talkObj->SetActive(false);
}

}  // namespace vobrk
