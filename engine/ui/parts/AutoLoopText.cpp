#include "engine/ui/parts/AutoLoopText.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Kinds.h"
#include "engine/ui/Animate.h"
#include "engine/world/FieldReader.h"

namespace vobrk {

namespace {
const Kinds<Component>::Of<AutoLoopText> registered;
constexpr int framesBetweenChecks = 180;
constexpr float restAfterTouch = 3;
}  // namespace

void AutoLoopText::ReadFields(FieldReader& reader) {
    reader.Read("vertical", vertical);
    reader.Read("speed", speed);
    reader.Read("padding", padding);
}

void AutoLoopText::Start() {
    Widget& text = *GetComponent<Widget>();
    textSize = text.sizeDelta;
    constexpr Vector2 corner{0, 1};  // the text grows away from its beginning
    startPosition = text.anchoredPosition = text.anchoredPosition + (corner - text.pivot) * textSize;
    text.pivot = corner;
    fontSize = text.style.size;
    text.wraps = vertical;
    text.catchesPointer = true;
    text.onDown.Add(On(this, &AutoLoopText::OnPress));
    text.onDrag.Add(On(this, &AutoLoopText::OnDragged));
    text.onUp.Add(On(this, &AutoLoopText::OnRelease));
}

void AutoLoopText::LateUpdate() {
    if (!draged && checkInterval++ % framesBetweenChecks != 0) return;
    Widget& text = *GetComponent<Widget>();
    if (text.text == lastText && text.style.size == fontSize) return;
    lastText = text.text;
    fontSize = text.style.size;
    Fit();
}

void AutoLoopText::Fit() {
    Widget& text = *GetComponent<Widget>();
    text.sizeDelta = textSize;
    text.anchoredPosition = startPosition;
    if (loopSequence) loopSequence->Kill();
    float needed = (vertical ? text.PreferredHeight() : text.PreferredWidth()) + static_cast<float>(padding);
    canLoop = (vertical ? textSize.y : textSize.x) < needed;
    text.dragsSideways = canLoop && !vertical;
    text.dragsUpright = canLoop && vertical;
    if (!canLoop) return;
    (vertical ? text.sizeDelta.y : text.sizeDelta.x) = needed;
    BeginLoop();
}

void AutoLoopText::BeginLoop() {
    // Its end comes into view: to the left for a long line, upwards for many.
    Vector2 way = (GetComponent<Widget>()->sizeDelta - textSize) * Vector2{-1, 1};
    loopEndPosition = startPosition + way;
    auto pace = static_cast<float>(speed);
    auto go = [&](Vector2 place) {
        TweenPtr move = Animate::Move(*Owner(), place, std::hypot(way.x, way.y) / pace);
        move->SetEase(Ease::Linear);
        return move;
    };
    loopSequence = Tween::Sequence(this);
    loopSequence->AppendInterval(100 / pace)
        ->Append(go(loopEndPosition))
        ->AppendInterval(150 / pace)
        ->Append(go(startPosition))
        ->SetLoops(-1);
}

void AutoLoopText::OnPress(PointerEvent) {
    if (canLoop) loopSequence->Pause();
}

void AutoLoopText::OnDragged(PointerEvent event) {
    Vector2 way = event.moved * (vertical ? Vector2{0, 0.5f} : Vector2{0.5f, 0});
    if (!canLoop || way == Vector2()) return;
    Vector2& place = GetComponent<Widget>()->anchoredPosition;
    place = place + way;
    draged = true;
}

void AutoLoopText::OnRelease(PointerEvent) {
    if (!canLoop) return;
    if (continueTimer) continueTimer->Kill();
    continueTimer = Tween::Sequence(this);
    continueTimer->AppendInterval(restAfterTouch)->SetUnscaled(true)->OnComplete([this] {
        loopSequence->Play();
    });
    if (!std::exchange(draged, false)) return;
    Vector2 place = GetComponent<Widget>()->anchoredPosition;
    Vector2 nearest{std::clamp(place.x, loopEndPosition.x, startPosition.x),
                    std::clamp(place.y, startPosition.y, loopEndPosition.y)};
    if (nearest != place) Animate::Move(*Owner(), nearest, 0.2f);
}

}  // namespace vobrk
