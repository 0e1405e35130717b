#include "game/hud/follow/SpeechBubble.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Animate.h"
#include "engine/ui/parts/GlidroSequence.h"
#include "game/core/OrvelTimerManager.h"
#include "game/lockstep/LockvaneManager.h"

namespace vobrk {

namespace {
constexpr float MaxSpeakTextWidth = 250;
constexpr float HudHeight = 196;   // the room's task stands there, too
constexpr float MostLowered = 90;  // lower down it would seem to be somebody else's
}  // namespace

GlidroSequence& SpeechBubble::Sequence() const { return *Root()->GetComponent<GlidroSequence>(); }

void SpeechBubble::OnSpeak(const std::string& text, bool isForced) {
    Widget& bubble = Bubble();
    if (LockvaneManager::IsReconnecting()) return;  // it was said long ago
    if (isHideSpeak || (!isForced && Root()->IsActiveSelf())) return;
    if (talkingTimerIndex == -1) StopTalking();  // it may still fade after a talk
    if (speakOffset == Vector2()) speakOffset = bubble.sizeDelta - speakText->sizeDelta;
    speakText->text = text;
    speakText->sizeDelta.x = std::min(speakText->PreferredWidth(), MaxSpeakTextWidth);
    speakText->sizeDelta.y = speakText->PreferredHeight();
    bubble.sizeDelta = speakText->sizeDelta + speakOffset;
    SetActive(true);
    Sequence().KillSequnce(false);
    Sequence().Play();
    Sequence().sequence->OnComplete([this] { Hide(); });
}

void SpeechBubble::OnForceHideSpeak(bool isHidden) {
    isHideSpeak = isHidden;
    if (!isHidden) return;
    StopTalking();
    Hide();
}

void SpeechBubble::OnTalkBegin() {
    StopTalking();
    Bubble().alpha = 0;
    fade = Animate::Fade(*Root(), 1, 1);
    auto say = [this, i = 0]() mutable {
        constexpr const char* talkingStr[] = {"...", ".", ".."};
        OnSpeak(talkingStr[i++ % 3], true);
    };
    talkingTimerIndex = OrvelTimerManager::Instance()->SetTimer(say, 0, 0, 2, &Bubble());
}

void SpeechBubble::OnTalkEnd() {
    StopTalking();
    Sequence().KillSequnce(false);
    fade = Animate::Fade(*Root(), 0, 0.5f);
    fade->OnComplete([this] { Hide(); });
}

void SpeechBubble::KeepInSight(Vector2 head, Vector2 screen) {
    Widget& bubble = Bubble();
    if (!Root()->IsActiveSelf()) return;
    if (!home) home = bubble.anchoredPosition;
    Vector2 place = *home;
    const Vector2 edge = screen * 0.5f;
    if (std::abs(head.x) < edge.x && std::abs(head.y) < edge.y) {
        const float side = std::max(edge.x - bubble.sizeDelta.x / 2, 0.0f);
        place.x += std::clamp(head.x, -side, side) - head.x;
        const float top = edge.y - HudHeight - bubble.sizeDelta.y - head.y;
        place.y = std::clamp(top, place.y - MostLowered, place.y);
    }
    bubble.anchoredPosition = place;
}

void SpeechBubble::StopTalking() {
    OrvelTimerManager::Instance()->RemoveTimer(std::exchange(talkingTimerIndex, -1));
    if (TweenPtr last = std::exchange(fade, nullptr)) last->Kill();
    Bubble().alpha = 1;
}

void SpeechBubble::Hide() {
    Sequence().KillSequnce(false);
    Root()->localScale = {};  // from where it opens
    SetActive(false);
}

void SpeechBubble::Reset() {
    isHideSpeak = false;
    StopTalking();
    Hide();
}

}  // namespace vobrk
